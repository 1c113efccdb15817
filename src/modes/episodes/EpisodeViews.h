#pragma once

#include "data/campaign/ChronicleDataManager.h"
#include "engine/Component.h"
#include "engine/SceneObject.h"

namespace Engine {
class Button;
class Image;
class ProgressBar;
class Text;
}  // namespace Engine

namespace ZVK {

class EpisodeDataManager;
class EpisodeSprites;
class GameClock;
class LocalizationObject;
class LocalSettingsUtility;
struct ChronicleChapterVisualPreset;
struct StoryChapterVisualPreset;
struct StoryVisual;

// A chapter of the campaign, in the list of those that can be played again.
class EpisodeView : public Component {
    COMPONENT(EpisodeView, Component)
public:
    void SetView(const Shared::ChapterDataModel& chapter);
    Engine::Button& Button() const { return *_button; }

protected:
    void ShowPictures(const StoryVisual& visual);
    void ShowProgress(int done, int all);

    Ref<Text> _titleText, _progressText;
    Ref<LocalizationObject> _chapterNumber;  // with the tag "[chapter]", or how long a chronicle is highlighted
    Ref<ProgressBar> _progressSlider;
    Ref<SceneObject> _completeText, _lock, _notification;
    Ref<Image> _characterImage, _backgroundImage;
    Ref<Engine::Button> _button;

private:
    Inject<EpisodeDataManager> _episodes;
    Inject<EpisodeSprites> _sprites;
    Inject<const StoryChapterVisualPreset> _visuals;
};

// A chronicle that is highlighted.
class ChronicleView : public EpisodeView {
    COMPONENT(ChronicleView, EpisodeView)
public:
    void SetView(const Shared::ChronicleDataModel& chronicle);

private:
    Ref<Text> _segmentTitle;

    Inject<ChronicleDataManager> _chronicles;
    Inject<const ChronicleChapterVisualPreset> _chronicleVisuals;
    Inject<LocalSettingsUtility> _localSettings;
    Inject<GameClock> _clock;
};

// One episode of a chapter.
class SubEpisodeView : public Component {
    COMPONENT(SubEpisodeView, Component)
public:
    void SetView(const Shared::ChapterDataModel& chapter, const Shared::SegmentDataModel& segment);
    Engine::Button& Button() const { return *_button; }

private:
    Ref<Text> _number, _title;
    Ref<SceneObject> _storyIcon, _battleIcon, _completeMarker, _notification, _lock;
    Ref<Engine::Button> _button;

    Inject<EpisodeDataManager> _episodes;
};

}  // namespace ZVK
