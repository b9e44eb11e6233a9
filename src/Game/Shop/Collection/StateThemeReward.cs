using Trillium.Engine;
using Trillium.Kit;
using Trillium.Screens;

namespace Trillium.Shop;

/// <summary>Popup with the reward of a complete picture. The reward has already been granted.</summary>
public sealed class StateThemeReward : PopUp
{
    readonly CollectionItemData item;
    readonly RewardView rewardView;

    public StateThemeReward(CollectionItemData item)
    {
        this.item = item;
        Name = "ThemeReward";
        Children =
        [
            Panel = new Box("whole picture")
            {
                Anchor = Anchor.Fill,
                Children =
                [
                    new Rays { Y = 700 },
                    new PictureFrame(new(item)) { Position = new(14, 690), Zoom = 0.95f },
                    new Ribbon("Picture Complete!", Look.Berry) { Y = 230 },
                    rewardView = new(item.Reward) { Y = 1165, Zoom = 2 },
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
        rewardView.Appear(0.5f, 0.4f);
        Add(Confetti.Burst()).Position = new(Canvas.DesignSize.X / 2, 900);
    }

    public override void OnKeyBack() => CloseAndShowReward();

    void Choose()
    {
        ThemeManager.I.Select(item);
        StateHome.I.Pages.ShowHome();
        CloseAndShowReward();
    }

    void CloseAndShowReward()
    {
        Close();
        Rewards.Show(rewardView);
    }
}
