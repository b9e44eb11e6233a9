using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Tests;

/// <summary>A minimal game mode with two buttons: one wins and one loses.</summary>
class CoinToss : GameModeController
{
    Canvas? canvas;

    public override string AnalyticsName => "toss";

    public override bool Load()
    {
        Unload();
        canvas = Add(new Canvas("Toss")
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
        canvas?.Destroy();
        canvas = null;
    }
}
