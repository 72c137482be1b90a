/*
 * Gives engine tests a started engine and sound data to play. A test fills Packaged first and then
 * calls StartEngine, which writes the bundle map, starts the engine and lets frames pass until it
 * reports ready.
 */
using BrixEngine;
using Stage;

namespace Tests.Core;

/// <summary>The whole engine, started on the packaged bundles as the game starts it.</summary>
public abstract class EngineFixture : ResourceFixture
{
    protected const int Second = AudioMixer.Rate;

    /// <summary>A loud tone that does not change, of that many seconds.</summary>
    internal static byte[] Tone(double seconds)
    {
        var wave = new MemoryStream();
        using var writer = new BinaryWriter(wave);
        var bytes = (int)(seconds * Second) * 2;
        writer.Write("RIFF"u8);
        writer.Write(bytes + 36);
        writer.Write("WAVEfmt "u8);
        // Little-endian: a format block of 16 bytes, PCM, one channel.
        writer.Write([16, 0, 0, 0, 1, 0, 1, 0]);
        writer.Write(Second);
        writer.Write(Second * 2);
        writer.Write([2, 0, 16, 0]);
        writer.Write("data"u8);
        writer.Write(bytes);
        // 16384 is half of full scale, so a sample is heard at 0.5 times the volume, whatever the
        // moment it is taken.
        for (var i = 0; i < bytes / 2; i++)
            writer.Write((short)16384);

        return wave.ToArray();
    }

    protected SceneObject StartEngine()
    {
        Write(Folders.Packaged, SysConf.BUNDLEMAP_FILE, Packaged);
        var game = new SceneObject("Main");
        var isReady = false;
        BrixRoot.Start(game, () => isReady = true, bEditor: false);
        // From here on the tests use the engine's own resource manager.
        Resources = BrixRootCore.ResMgrImp;
        Resources.UseAssetBundleLoadFromFile = true;
        Until(() => isReady);
        return game;
    }

    protected override void Frame() => Frames();
}
