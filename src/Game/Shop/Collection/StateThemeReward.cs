using Trillium.Engine;
using Trillium.Kit;
using Trillium.Screens;

namespace Trillium.Shop;

/// <summary>Shows the reward of a complete picture, which has already been granted, and offers to select its place.</summary>
public sealed class StateThemeReward : PopUp
{
    readonly CollectionItemData theme;
    readonly RewardView reward;

    public StateThemeReward(CollectionItemData theme)
    {
        this.theme = theme;
        Name = "ThemeReward";
        Children =
        [
            Panel = new Box("whole picture")
            {
                Anchor = Anchor.Fill,
                Children =
                [
                    new Rays { Y = 700 },
                    new PictureFrame(new(theme)) { Position = new(14, 690), Zoom = 0.95f },
                    new Ribbon("Picture Complete!", Look.Berry) { Y = 230 },
                    reward = new(theme.Reward) { Y = 1210, Zoom = 2 },
                    new PushButton("PLAY HERE", Look.Honey) { Y = 1470, Size = new(560, 194), OnClick = Choose },
                    new PushButton("LATER", Look.Sky) { Y = 1660, Size = new(330, 121), OnClick = CloseAndShowReward },
                ],
            },
        ];
    }

    public override void OnEnter(bool isAnimated)
    {
        base.OnEnter(isAnimated);
        Sounds.I.Play("Decide");
        reward.Appear(0.5f, 0.4f);
        Add(Petals.Burst()).Position = new(0, 900);
    }

    public override void OnKeyBack() => CloseAndShowReward();

    void Choose()
    {
        ThemeManager.I.Select(theme);
        StateHome.I.Pages.Choose(TabType.Home);
        CloseAndShowReward();
    }

    void CloseAndShowReward()
    {
        Close();
        Rewards.Show(reward);
    }
}
