using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Tests;

/// <summary>A kind of level made for tests: two buttons, one wins and one loses. It fills in nothing that it need not.</summary>
class CoinToss : GameModeController
{
    Canvas? table;

    public override string ReportedAs => "toss";

    public override bool Load()
    {
        Unload();
        table = Add(new Canvas("Toss")
        {
            Layer = Layers.Board,
            Children =
            [
                new PushButton("HEADS", Look.Leaf) { Y = 600, OnClick = Gameplay.I.OnWinLevel },
                new PushButton("TAILS", Look.Berry) { Y = 1200, OnClick = Gameplay.I.OnFailedLevel },
            ],
        });
        return true;
    }

    public override void Revive() { }

    public override void Unload()
    {
        table?.Destroy();
        table = null;
    }
}
