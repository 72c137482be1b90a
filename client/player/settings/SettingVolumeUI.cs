/*
 * Sets three sliders from SettingMod when shown and passes their movements on as volume changes by
 * key. Numbered gives each slider an index and the shared handler; OnActVolume turns the index
 * back into a SETTING_PARAM and raises the event. OnHide asks SettingMod to save, as the page
 * keeps no values itself.
 */
using BrixGame.Events;

namespace BrixGame;

/// <summary>The three volumes. They are heard while the sliders move, and saved when the page closes.</summary>
public sealed class SettingVolumeUI : SettingPage
{
    private const int Music = 1, Sound = 2, Voice = 3;

    private VolumeProgresssBarUI? musicSliderUI, soundSliderUI, voiceSliderUI;

    public override void OnShow(object? param)
    {
        base.OnShow(param);
        musicSliderUI?.SliderValue = SettingMod.Instance.GetVolumeValue(SETTING_PARAM.Key_Music);
        soundSliderUI?.SliderValue = SettingMod.Instance.GetVolumeValue(SETTING_PARAM.Key_Sound);
        voiceSliderUI?.SliderValue = SettingMod.Instance.GetVolumeValue(SETTING_PARAM.Key_Voice);
    }

    public override void OnHide()
    {
        base.OnHide();
        SettingMod.Instance.SaveAllVolumeValue();
    }

    protected override void OnInit()
    {
        base.OnInit();
        musicSliderUI = Numbered(Make<VolumeProgresssBarUI>("BG:Photograph:Center:Miusic"), Music);
        soundSliderUI = Numbered(Make<VolumeProgresssBarUI>("BG:Photograph:Center:Sound"), Sound);
        voiceSliderUI = Numbered(Make<VolumeProgresssBarUI>("BG:Photograph:Center:Voice"), Voice);
    }

    private static VolumeProgresssBarUI? Numbered(VolumeProgresssBarUI? slider, int index)
    {
        slider?.Index = index;
        slider?.OnActVolume = OnActVolume;
        return slider;
    }

    private static void OnActVolume(int index, float value)
    {
        // Moving the music slider to 0.3 arrives as (1, 0.3) and leaves as (Key_Music, 0.3). An
        // index without a key gives null and raises nothing.
        SETTING_PARAM? volume = index switch
        {
            Music => SETTING_PARAM.Key_Music,
            Sound => SETTING_PARAM.Key_Sound,
            Voice => SETTING_PARAM.Key_Voice,
            _ => null,
        };
        if (volume is { } key)
            Setting.OnActVolumeAdjustMent.SafeInvoke(key, value);
    }
}
