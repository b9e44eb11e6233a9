using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>The garden itself: coins, chests, the doors at both sides and the way into the next level.</summary>
public sealed class MainPage : HomePage
{
    /// <summary>What the doors at both sides leave free above them, and below them for the tabs.</summary>
    const float Doors = 604, BelowDoors = 210;

    readonly ChestBar starChest, levelChest;
    readonly DoorColumn left, right;
    readonly BannerButton banner;
    readonly HostAnimal host;

    public MainPage(Action play, Action getCoins) : base("Home")
    {
        var season = SpecialThemeManager.I.CurrentTheme;
        Children =
        [
            new RoundButton("kit/gear") { Position = new(457, 84), OnClick = () => StateManager.I.LoadPopup(StateSetting.Id) },
            new Image(season?.Logo ?? "logo") { Y = 270, Size = new(840, 333) },
            starChest = new(Features.I.Get<StarChest>()) { Position = new(-262, 498) },
            levelChest = new(Features.I.Get<LevelChest>()) { Position = new(262, 498) },
            new GiftTargets
            {
                Children =
                [
                    Coins = new() { Position = new(-365, 78), OnPlus = getCoins },
                    PlayButton = new("", Look.Honey)
                    {
                        Anchor = Anchor.Bottom, Y = -368, Size = new(580, 213), OnClick = play, Children = [new RewardTarget()],
                        Trim = season is null ? null : new Image(season.ButtonPlay) { Anchor = Anchor.Center, Y = -17.5f },
                    },
                    host = new(PlayButton, Places.I.Home.Animal),
                ],
            },
            left = new(isRight: false) { Position = new(-434, Doors), Height = -Doors - BelowDoors },
            right = new(isRight: true) { Position = new(434, Doors), Height = -Doors - BelowDoors },
            banner = new() { Anchor = Anchor.Bottom, Position = new(-146, -532) },
        ];
    }

    public CoinCounter Coins { get; }
    public PushButton PlayButton { get; }

    /// <summary>The animal that sits on the play button.</summary>
    public Animal? Host { set => host.Animal = value; }

    /// <summary>Some may have been taken on another page.</summary>
    public override void WillPresent() => Coins.Refresh();

    public void Refresh()
    {
        PlayButton.Text = $"Level {GameData.GetCurrentLevel() + 1}";
        Coins.Refresh();
        left.Refresh();
        right.Refresh();
        banner.Refresh();
        RefreshChests();
    }

    public void RefreshChests()
    {
        starChest.Refresh();
        levelChest.Refresh();
    }

    /// <summary>What the last levels brought, with the places it belongs to: the chests, or the features' buttons.</summary>
    public IEnumerable<(LevelGain Gain, Visual Target, Action Landed)> Gains()
    {
        foreach (var bar in new[] { starChest, levelChest })
            if (bar.Chest.Gain.SinceHome > 0) yield return (bar.Chest.Gain, bar.Picture, bar.Refresh);
        foreach (var feature in Features.I.All)
            if ((left.ButtonOf(feature) ?? right.ButtonOf(feature)) is { IsActive: true } button)
                foreach (var gain in feature.Gains.Where(gain => gain.SinceHome > 0)) yield return (gain, button.Picture, Refresh);
    }

    protected override void OnCreate() => PlayButton.ScaleTo(1.03f, 0.9f).With(Ease.InOutSine).Forever().ToAndFro().Slowly();
}
