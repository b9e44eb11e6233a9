using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.SocialScreens;

/// <summary>Shows a <see cref="SocialLayer"/> in a popup.</summary>
public sealed class StateSocial : PopUp
{
    public const string Id = "StateLeaderboard";

    readonly SocialLayer layer;

    public StateSocial(SocialLayer layer)
    {
        this.layer = layer;
        Children =
        [
            layer,
            new PushButton("BACK", Look.Honey) { Anchor = Anchor.Bottom, Y = -SocialLayer.SpaceBelow / 2, Size = new(400, 140), OnClick = Close },
        ];
    }

    public override void OnEnter(bool isAnimated)
    {
        layer.Open();
        base.OnEnter(isAnimated);
    }

    public override void OnExit(bool isAnimated)
    {
        layer.Close();
        base.OnExit(isAnimated);
    }
}
