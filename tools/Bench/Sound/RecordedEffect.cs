using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Tools;

/// <summary>A sound effect, recorded in a certain situation of the game.</summary>
/// <param name="Sound">The first of the effect's names.</param>
/// <param name="Loudness">Loudness of the effect's loudest moment, in decibels.</param>
/// <param name="Peak">The effect's peak amplitude; 1 is the maximum without distortion.</param>
sealed record RecordedEffect(string Sound, double Loudness, double Peak, string Situation)
{
    const float MaxSeconds = 60;

    /// <summary>Number of frames to record after the end of the situation, for delayed sounds.</summary>
    const int FramesAfter = 180;

    /// <summary>Prefixes of the names of gallery entries that are not recorded.</summary>
    static readonly string[] excludedPrefixes = ["kit-", "levels-", "tiles-", "scene-"];

    public static List<RecordedEffect> RecordAll()
    {
        var gallery = Program.CreateGallery();
        gallery.Add("level-refused", TapCoveredTile);
        return
        [
            .. gallery.Pictures.Concat(gallery.Strips).Where(entry => !excludedPrefixes.Any(entry.Key.StartsWith))
                .SelectMany(entry => Record(entry.Key, entry.Value)).Distinct(),
        ];
    }

    static List<RecordedEffect> Record(string situation, Gallery.Entry entry)
    {
        using var logSubscription = Log.Capture(fault => throw new InvalidOperationException($"{situation}: {fault}"), LogLevel.Error);
        using var fresh = new FreshGame(entry);
        var game = fresh.Game;
        var voices = new HashSet<Voice>();
        var steps = game.Scope.Run(entry.Steps(), situation);
        for (var framesAfterEnd = 0; framesAfterEnd < FramesAfter && game.Clock.Real < MaxSeconds; framesAfterEnd += steps.IsRunning ? 0 : 1)
        {
            game.Step(InputSimulator.FrameSeconds);
            voices.UnionWith(Sounds.I.Mixer.PlayingVoices.Where(voice => voice.Bus != Sounds.I.Mixer.Music));
        }
        return [.. voices.Select(voice => Measure(voice, situation))];
    }

    static RecordedEffect Measure(Voice voice, string situation)
    {
        var gain = voice.Volume * voice.Clip.Gain;
        var loudness = Kit.Loudness.Of(voice.Clip).MaxMomentaryLoudness + 20 * Math.Log10(gain);
        return new(voice.Clip.Name, Math.Round(loudness, 1), gain * SoundBench.GetPeak(voice.Clip.Samples) / 32768, situation);
    }

    static IEnumerator<Wait> TapCoveredTile()
    {
        Gameplay.I.PlayGame("bench", 0);
        yield return Wait.Until(() => GameController.I.Level is { IsBusy: false });
        var level = GameController.I.Level!;
        level.Tap(level.Board.Tiles.First(tile => !tile.CanSelect));
    }
}
