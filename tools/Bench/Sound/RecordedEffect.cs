using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Tools;

/// <summary>What is heard of the real game: brings it into all situations of the gallery, and a tap on a covered tile, and notes each effect
/// as loud as it was played there.</summary>
/// <param name="Sound">The first of the effect's names.</param>
/// <param name="Loudness">In decibels, at its loudest.</param>
/// <param name="Peak">Its highest sample, as a share of what a loudspeaker can play.</param>
sealed record Overheard(string Sound, double Loudness, double Peak, string Situation)
{
    const float LongestWay = 60;

    /// <summary>What the last step of a situation has set off is heard a little later.</summary>
    const int FramesAfter = 180;

    /// <summary>Pictures of things, not of moments.</summary>
    static readonly string[] silent = ["kit-", "levels-", "tiles-", "scene-"];

    public static List<Overheard> Everywhere()
    {
        var gallery = new Gallery();
        Program.RegisterPictures(gallery);
        gallery.Add("level-refused", TapCoveredTile);
        return
        [
            .. gallery.Pictures.Concat(gallery.Strips).Where(moment => !silent.Any(moment.Key.StartsWith))
                .SelectMany(moment => Listen(moment.Key, moment.Value)).Distinct(),
        ];
    }

    static List<Overheard> Listen(string situation, Gallery.Moment moment)
    {
        using var listening = Log.Listen(fault => throw new InvalidOperationException($"{situation}: {fault}"), LogLevel.Error);
        using var fresh = new FreshGame(moment);
        var game = fresh.Game;
        var voices = new HashSet<Voice>();
        var way = game.Scope.Run(moment.Steps(), situation);
        for (var after = 0; after < FramesAfter && game.Clock.Real < LongestWay; after += way.IsRunning ? 0 : 1)
        {
            game.Step(Hand.Frame);
            voices.UnionWith(Sounds.I.Mixer.Playing.Where(voice => voice.Bus != Sounds.I.Mixer.Music));
        }
        return [.. voices.Select(voice => Measure(voice, situation))];
    }

    static Overheard Measure(Voice voice, string situation)
    {
        var gain = voice.Volume * voice.Clip.Gain;
        var loudness = Kit.Loudness.Of(voice.Clip).LoudestMoment + 20 * Math.Log10(gain);
        return new(voice.Clip.Name, Math.Round(loudness, 1), gain * SoundBench.Peak(voice.Clip.Samples) / 32768, situation);
    }

    static IEnumerator<Wait> TapCoveredTile()
    {
        Gameplay.I.PlayGame("bench", 0);
        yield return Wait.Until(() => GameController.I.Level is { IsBusy: false });
        var level = GameController.I.Level!;
        level.Tap(level.Board.Tiles.First(tile => !tile.CanSelect));
    }
}
