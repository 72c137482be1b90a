/*
 * Plays constant tones through the started engine and measures what the mixer puts out. The tone
 * is half of full scale, so loudness is half the volume: 0.4 at the usual 0.8. Sounds and music
 * load and fade over several frames, which is why tests wait with Until, or let 40 frames pass for
 * a fade to end. The mixer, the volumes and the music are shared by all tests, so the constructor
 * and Dispose reset them.
 */
using BrixEngine;
using BrixGame;
using BrixGame.Events;
using Stage;

namespace Tests.Core;

[Collection("stage")]
public sealed class GameSoundTests : EngineFixture
{
    private readonly SceneObject game;

    public GameSoundTests()
    {
        Audio.Mixer.Clear();
        // The bundles have to be entered before StartEngine, which writes the bundle map from
        // them.
        Packaged["sounds.bundle"] = Bundle("click.wav", 0.2);
        Packaged["music.bundle"] = Bundle("MainTheme.mp3", 3);
        Packaged["sea.bundle"] = Bundle("sea.mp3", 3);
        game = StartEngine();
        GameSoundMod.StopBGM();
    }

    public override void Dispose()
    {
        (EngineDelegateCore.MaxSoundVolume, EngineDelegateCore.MaxBGMVolume) = (0.8f, 0.8f);
        base.Dispose();
    }

    [Fact]
    public void A_sound_leaves_nothing_behind_when_it_has_ended()
    {
        // A sound is a component added to an object, here the engine's own, so the count shows
        // when it has been removed.
        var parts = game.Components.Count;
        GameSoundMod.AddSound("click.wav");
        // Waiting until it is heard comes first; otherwise the next wait could be met before the
        // sound had begun.
        Until(() => Loudness() > 0.1f);
        Until(() => game.Components.Count == parts);
        Assert.Equal(0, Audio.Mixer.Count);

        // The ended sound must also let go of its bundle, or that could not be unloaded.
        Assert.False(Cache["sounds.bundle"]!.HasReference);
    }

    [Fact]
    public void A_sound_at_half_its_pitch_is_heard_to_its_end()
    {
        var source = GameSoundMod.AddSound("click.wav", game)!;
        source.Pitch = 0.5f;
        Until(() => source.IsPlaying);
        var (start, length) = (Time.UnscaledNow, source.Clip!.Length);
        Until(() => !source);
        // The click lasts 0.2 seconds, so at half pitch it needs 0.4; the range allows 0.38 to
        // 0.5. A source removed after its normal length would fail here.
        Assert.InRange(Time.UnscaledNow - start, length * 1.9, length * 2.5);
    }

    [Fact]
    public void A_missing_sound_is_silent_and_leaves_nothing_behind()
    {
        var parts = game.Components.Count;
        GameSoundMod.AddSound("moo.wav");
        Frames(2);
        Assert.Equal(parts, game.Components.Count);
    }

    /// <summary>
    /// Playing needs a volume of at least 0.1: 0.05 gives no source, 0.1 does. The unknown type 5
    /// gives none even at full volume.
    /// </summary>
    [Theory]
    [InlineData(0.05f, AudioType.AUDIO_TYPE_EFFECT, false)]
    [InlineData(0.1f, AudioType.AUDIO_TYPE_EFFECT, true)]
    [InlineData(1, (AudioType)5, false)]
    public void Only_what_can_be_heard_is_played(float volume, AudioType type, bool plays)
    {
        EngineDelegateCore.MaxSoundVolume = volume;
        Assert.Equal(plays, GameSoundMod.AddSound("click.wav", game, type: type) is not null);
    }

    [Fact]
    public void A_sound_of_an_object_that_is_switched_off_is_none()
    {
        var cow = new SceneObject("cow", active: false);
        Assert.Null(GameSoundMod.AddSound("click.wav", cow));
        // The refused sound has added no component; the one left was there from the start.
        Assert.Single(cow.Components);
    }

    [Fact]
    public void Music_comes_and_goes_evenly()
    {
        GameSoundMod.PlayBGM();
        Until(() => BrixRoot.Scene.BackMusic!.IsPlaying);
        var rise = Listen(40);
        // Equal to its own sorted copy means that the loudness never drops on the way up.
        Assert.Equal(rise.Order(), rise);
        // No frame may jump by more than 0.03, so the rise to 0.4 takes at least 14 frames.
        Assert.All(rise.Zip(rise.Skip(1)), step => Assert.InRange(step.Second - step.First, 0, 0.03f));
        Assert.Equal(0.4f, rise[^1], 2);

        // What fades out begins where it is, whatever its kind.
        var music = BrixRoot.Scene.BackMusic!;
        // At volume 0.4 the tone is heard at 0.2. The fall has to start there and not leap back to
        // 0.4 first.
        music.Volume = 0.4f;
        GameSoundMod.StopBGM();
        var fall = Listen(40);
        Assert.InRange(fall[0], 0.18f, 0.2f);
        Assert.Equal(fall.OrderDescending(), fall);
        Assert.Equal(0, fall[^1]);
        // After the fade the source itself is destroyed, not merely silent.
        Assert.False(music);
    }

    [Fact]
    public void The_volume_sliders_are_heard_at_once()
    {
        // Move only raises the settings event, so the sound module has to be started to react to
        // it.
        GameSoundMod.Start();
        Move(SETTING_PARAM.Key_Music, 0);
        Assert.Null(BrixRoot.Scene.BackMusic);

        Move(SETTING_PARAM.Key_Music, 0.5f);
        var music = BrixRoot.Scene.BackMusic!;
        Until(() => music.IsPlaying);
        // The fade-in has to be over, or it would still be changing the volume compared below.
        Frames(40);
        Move(SETTING_PARAM.Key_Music, 0.7f);
        // A louder slider changes the running source at once and does not start the music anew.
        Assert.Equal((music, 0.7f), (BrixRoot.Scene.BackMusic, music.Volume));

        Move(SETTING_PARAM.Key_Sound, 0.3f);
        Assert.Equal((0.3f, 0.7f), (EngineDelegateCore.MaxSoundVolume, music.Volume));

        // 0.05 is below what can be heard, so the music is removed just as at 0.
        Move(SETTING_PARAM.Key_Music, 0.05f);
        Assert.Null(BrixRoot.Scene.BackMusic);
    }

    [Fact]
    public void Music_that_began_in_silence_is_heard_when_the_slider_rises()
    {
        // This calls the handler directly, without the settings event. The music asked for at
        // volume 0 has to be remembered, because nobody asks again.
        GameSoundMod.OnActVolumeAdjustMent(SETTING_PARAM.Key_Music, 0);
        GameSoundMod.PlayBGM();
        GameSoundMod.OnActVolumeAdjustMent(SETTING_PARAM.Key_Music, 0.5f);

        Until(() => Loudness() > 0.1f);
    }

    [Fact]
    public void The_same_music_starts_anew_unless_music_is_off()
    {
        GameSoundMod.PlayBGM("sea.mp3");
        var first = BrixRoot.Scene.BackMusic;
        GameSoundMod.PlayBGM("sea.mp3");
        var second = BrixRoot.Scene.BackMusic;
        Assert.NotSame(first, second);

        // With music off, asking for the same piece leaves the source alone, while asking for
        // another one takes it away.
        EngineDelegateCore.MaxBGMVolume = 0.05f;
        GameSoundMod.PlayBGM("sea.mp3");
        Assert.Same(second, BrixRoot.Scene.BackMusic);
        GameSoundMod.PlayBGM();
        Assert.NotSame(second, BrixRoot.Scene.BackMusic);
    }

    [Fact]
    public void Music_that_was_asked_for_as_a_scene_is_left_is_heard_in_the_next()
    {
        GameSoundMod.PlayBGM();
        // No frame passes after PlayBGM, so the music is still on its way when the scene is left.
        Resources.OnLeaveScene();
        Scenes.TellLoaded(Scenes.Open("harbour", SceneLoadMode.Single), SceneLoadMode.Single);

        Until(() => Loudness() > 0.1f);
    }

    [Fact]
    public void Silence_lasts_until_sounds_are_wanted_again()
    {
        var wind = GameSoundMod.AddSound("sea.mp3", game, loop: true)!;
        Until(() => wind.IsPlaying);
        Frames(40);

        var audio = BrixRootCore.BrixAudioMgr;
        audio.StopAudio(fade: true);
        Frames(10);
        // After 10 frames the fade is under way: quieter than 0.8 but not yet silent.
        Assert.InRange(wind.Volume, 0.1f, 0.7f);
        // Wanting sound again in the middle of the fade must turn it round, back to the full 0.8.
        audio.PlayAudio();
        Frames(40);
        Assert.Equal((true, 0.8f), (wind.IsPlaying, wind.Volume));

        audio.StopAudio(fade: false);
        Assert.False(wind.IsPlaying);
        var click = GameSoundMod.AddSound("click.wav", game, removeAtEnd: false)!;
        // Silence does not stop the clip from loading, only from being played.
        Until(() => click.Clip);
        Assert.False(click.IsPlaying);
        audio.PlayAudio();
        // Sounds that were playing go on, but one added during the silence is not made up for
        // later.
        Assert.Equal((true, false), (wind.IsPlaying, click.IsPlaying));
    }

    [Fact]
    public void Loose_sound_files_are_read_once()
    {
        File.WriteAllBytes(Path.Combine(Folders.Packaged, "bell.wav"), Tone(0.1));
        File.WriteAllText(Path.Combine(Folders.Packaged, "note.wav"), "no sound");
        var sounds = Resources.Manager.WWWAudioGroup;
        var answers = new List<(string Name, SoundClip? Clip)>();
        // The same file twice, one that holds no sound and one that does not exist: each request
        // gets an answer, with null where there is no clip.
        foreach (var name in (string[])["bell.wav", "bell.wav", "note.wav", "none.wav"])
            sounds.GetAudioClip(name, (_, clip) => answers.Add((name, clip)));

        Until(() => answers.Count == 4);
        var bell = sounds.GetAudio("bell.wav");
        Assert.Equal("bell.wav", bell?.Name);
        // Each answer comes as soon as its file is read.
        Assert.Equal([("bell.wav", bell), ("bell.wav", bell), ("none.wav", null), ("note.wav", null)], answers.OrderBy(static answer => answer.Name, StringComparer.Ordinal));
        sounds.GetAudioClip("bell.wav", (_, clip) => Assert.Same(bell, clip));
    }

    private static void Move(SETTING_PARAM slider, float value) => Setting.OnActVolumeAdjustMent.SafeInvoke(slider, value);

    private static TestBundle Bundle(string name, double seconds)
    {
        var file = new Content.BundleFile().With(name, Tone(seconds));
        return new TestBundle([name], [], file.ToBytes());
    }

    /// <summary>How loud the latest samples are.</summary>
    private static float Loudness()
    {
        // The tone is constant, so a single sample tells the loudness and no average is needed.
        Span<float> samples = stackalloc float[2];
        Audio.Mixer.Render(samples);
        return samples[0];
    }

    /// <summary>How loud each of the next frames ends.</summary>
    private float[] Listen(int frames)
    {
        var heard = new float[frames];
        for (var i = 0; i < frames; i++)
        {
            Frames();
            heard[i] = Loudness();
        }

        return heard;
    }
}
