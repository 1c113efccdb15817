#include "engine/Geometry.h"
#include "engine/Theme.h"

#include <gtest/gtest.h>

using namespace Engine;

TEST(Geometry, InversesLeadBack) {
    Vector3 place{3, -4, 5};
    Matrix matrix = Matrix::From({1, 2, 3}, {20, -50, 130}, {2, 1, 0.5f});
    EXPECT_LT((matrix.Inverse() * (matrix * place) + place * -1).Length(), 1e-5);
    EXPECT_LT((matrix * matrix.Inverse() * place + place * -1).Length(), 1e-5);

    Affine flat = Affine::Move({7, 8}) * Affine::Rotate(30) * Affine::Scale({2, -3});
    EXPECT_LT((flat.Inverse() * (flat * place.Flat()) - place.Flat()).Length(), 1e-5);
}

TEST(Geometry, TurnsAboutZThenXThenY) {
    Vector3 turned = Matrix::From({}, {90, 90, 90}, {1, 1, 1}) * Vector3{1, 0, 0};
    EXPECT_LT((turned + Vector3{-1, 0, 0}).Length(), 1e-6);
    Rect around = Affine::Rotate(90).Bounds({1, 2, 10, 20});
    EXPECT_LT((Vector2{around.X, around.Y} - Vector2{-22, 1}).Length(), 1e-5);
    EXPECT_LT((around.Size() - Vector2{20, 10}).Length(), 1e-5);
}

TEST(Geometry, ColoursAreReadFromHex) {
    EXPECT_EQ(Color::FromHex("#ff0033"), Color(1, 0, 0.2f, 1));
    EXPECT_EQ(Color::FromHex("00FF0033"), Color(0, 1, 0, 0.2f));
    for (auto text : {"", "#fff", "#12345g", "#1234567"}) EXPECT_EQ(Color::FromHex(text), Color()) << text;
}

TEST(Geometry, ColoursOfTheThemeMayHaveAnOpacity) {
    Theme theme;
    theme.Colors["deep red"] = "#FF0033";
    theme.Colors["veil"] = "#00000080";
    EXPECT_EQ(theme.GetColor("deep red"), Color(1, 0, 0.2f, 1));
    EXPECT_EQ(theme.GetColor("deep red 40%"), Color(1, 0, 0.2f, 0.4f));
    EXPECT_FLOAT_EQ(theme.GetColor("veil 50%").A, 64 / 255.f);
}
