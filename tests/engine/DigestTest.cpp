#include "engine/Digest.h"
#include "engine/Salt.h"

#include <gtest/gtest.h>

using namespace Engine;

// The values are those that the standards give as examples.
TEST(Digest, GivesWhatTheStandardsGive) {
    EXPECT_EQ(ToHex(Sha256("abc")), "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
    EXPECT_EQ(ToHex(Sha256("")), "e3b0c44298fc1c149afbf4c8996fb92427ae41e4649b934ca495991b7852b855");
    EXPECT_EQ(ToHex(Sha1("abc")), "a9993e364706816aba3e25717850c26c9cd0d89d");
    EXPECT_EQ(ToHex(Md5("abc")), "900150983cd24fb0d6963f7d28e17f72");
    EXPECT_EQ(ToHex(HmacSha1("Jefe", "what do ya want for nothing?")), "effcdf6ae5eb2fa2d27416d5f184df9c259a7c79");
    EXPECT_EQ(ToBase64("foob"), "Zm9vYg==");
    EXPECT_EQ(ToBase64(""), "");
    for (const char* text : {"", "f", "fo", "foo", "foob"}) EXPECT_EQ(FromBase64(ToBase64(text)), text);
    EXPECT_EQ(FromBase64("Zm9#"), "");
    EXPECT_EQ(Crc16().ComputeChecksum("123456789"), 0xBB3D);
    EXPECT_EQ(Crc16().ComputeChecksumBytes("123456789"), (std::array<uint8_t, 2>{0x3D, 0xBB}));
}

TEST(Digest, SaltsHoldNoZero) {
    std::string salt = GetSalt(5000);
    EXPECT_EQ(salt.size(), 5000u);
    EXPECT_EQ(salt.find('\0'), std::string::npos);
}
