using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Tools;

/// <summary>Listens to sounds that are soft alone and come in crowds.</summary>
static class CrowdBench
{
    const int LongestChain = 20;

    public static IEnumerable<Measure> Run()
    {
        var stars = Loudest(StarsOfAChain);
        yield return new($"stars of a quick chain of {LongestChain}", $"{stars:0.0} dB", "at most -25, 4 below a triple", stars <= -25);
        var heap = Loudest(FallingHeap);
        yield return new("a heap of pieces that falls", $"{heap:0.0} dB", "at most -21, as a triple", heap <= -21);
    }

    /// <summary>A match a second, of which only the stars are heard.</summary>
    static IEnumerator<Wait> StarsOfAChain()
    {
        var page = GameController.I.Page;
        for (var match = 0; match < LongestChain; match++)
        {
            page.Combo.OnMatchCombined(new(540, 1300));
            yield return Wait.Seconds(1);
        }
    }

    /// <summary>Three seconds in which some 450 blows, most of them light, fall on wood and on pieces.</summary>
    static IEnumerator<Wait> FallingHeap()
    {
        var random = new Random(1);
        for (var frame = 0; frame < 180; frame++)
        {
            for (var blow = random.Next(6); blow > 0; blow--)
                Sounds.I.Strike(random.Next(2) == 0 ? "pieceOnWood" : "pieceOnPiece", MathF.Pow(random.NextSingle(), 2));
            yield return Wait.Frame;
        }
    }

    static double Loudest(Func<IEnumerator<Wait>> crowd)
    {
        using var fresh = new FreshGame();
        Sounds.I.Music.IsOn = false;
        GameData.SetLevel(LongestChain);
        Gameplay.I.PlayGame("bench", 0);
        fresh.Hand.Wait(5);
        return Loudness.Of(fresh.Listen(crowd(), after: 2)).LoudestMoment;
    }
}
