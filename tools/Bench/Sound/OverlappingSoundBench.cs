using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Tools;

/// <summary>Measures the loudness of sounds that are quiet alone, but often overlap.</summary>
static class OverlappingSoundBench
{
    const int ChainLength = 20;

    public static IEnumerable<Metric> Run()
    {
        var starLoudness = MeasureLoudness(PlayStarsOfChain);
        yield return new($"stars of a quick chain of {ChainLength}", $"{starLoudness:0.0} dB", "at most -25, 4 below a triple", starLoudness <= -25);
        var heapLoudness = MeasureLoudness(PlayFallingHeap);
        yield return new("a heap of pieces that falls", $"{heapLoudness:0.0} dB", "at most -21, as a triple", heapLoudness <= -21);
    }

    /// <summary>Plays the star sounds of a long chain, with one match per second.</summary>
    static IEnumerator<Wait> PlayStarsOfChain()
    {
        var page = GameController.I.Page;
        for (var match = 0; match < ChainLength; match++)
        {
            page.Combo.OnMatchCombined(new(540, 1300));
            yield return Wait.Seconds(1);
        }
    }

    /// <summary>Plays many collisions in a short time, most of them quiet.</summary>
    static IEnumerator<Wait> PlayFallingHeap()
    {
        var random = new Random(1);
        for (var frame = 0; frame < 180; frame++)
        {
            for (var collision = random.Next(6); collision > 0; collision--)
                Sounds.I.Strike(random.Next(2) == 0 ? "pieceOnWood" : "pieceOnPiece", MathF.Pow(random.NextSingle(), 2));
            yield return Wait.Frame;
        }
    }

    static double MeasureLoudness(Func<IEnumerator<Wait>> playSounds)
    {
        using var fresh = new FreshGame();
        Sounds.I.Music.IsOn = false;
        // Any level with a combo bar will do.
        GameData.SetLevel(ChainLength);
        Gameplay.I.PlayGame("bench", 0);
        fresh.Input.Wait(5);
        return Loudness.Of(fresh.RecordSound(playSounds(), secondsAfter: 2)).MaxMomentaryLoudness;
    }
}
