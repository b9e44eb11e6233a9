using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>The home page, with coins, chests, the features' buttons and the play button.</summary>
public sealed class MainPage : HomePage
{
    /// <summary>Space above and below the buttons at both sides.</summary>
    const float SpaceAboveButtons = 604, SpaceBelowButtons = 210;

    readonly ChestBar starChest, levelChest;
    readonly HomeButtonColumns leftButtons, rightButtons;
    readonly BannerButton bannerButton;
    readonly ButtonAnimal buttonAnimal;

    public MainPage(Action onPlay, Action onOpenShop) : base("Home")
    {
        var season = SpecialThemeManager.I.CurrentTheme;
        Children =
        [
            new RoundButton("kit/gear") { Position = new(457, 84), OnClick = () => StateManager.I.LoadPopup(StateSetting.Id) },
            new Image(season?.Logo ?? "logo") { Y = 270, Size = new(840, 333) },
            starChest = new(Features.I.Get<StarChest>()) { Position = new(-262, 498) },
            levelChest = new(Features.I.Get<LevelChest>()) { Position = new(262, 498) },
            new RewardTargetCanvas
            {
                Children =
                [
                    Coins = new() { Position = new(-365, 78), OnPlusClicked = onOpenShop },
                    PlayButton = new("", Look.Honey)
                    {
                        Anchor = Anchor.Bottom, Y = -368, Size = new(580, 213), OnClick = onPlay, Children = [new RewardTarget()],
                        Decoration = season is null ? null : new Image(season.ButtonPlay) { Anchor = Anchor.Center, Y = -17.5f },
                    },
                ],
            },
            buttonAnimal = new(PlayButton, Places.I.Home.Animal),
            leftButtons = new(isRight: false) { Position = new(-434, SpaceAboveButtons), Height = -SpaceAboveButtons - SpaceBelowButtons },
            rightButtons = new(isRight: true) { Position = new(434, SpaceAboveButtons), Height = -SpaceAboveButtons - SpaceBelowButtons },
            bannerButton = new() { Anchor = Anchor.Bottom, Position = new(-146, -532) },
        ];
    }

    public CoinCounter Coins { get; }
    public PushButton PlayButton { get; }

    /// <summary>The animal that sits on the play button.</summary>
    public Animal? Host { set => buttonAnimal.Animal = value; }

    /// <summary>Updates the coins, because they may have been gained or spent on another page.</summary>
    public override void WillPresent() => Coins.Refresh();

    public void Refresh()
    {
        PlayButton.Text = $"Level {NumberLabel.GroupThousands(GameData.LevelNumber)}";
        Coins.Refresh();
        leftButtons.Refresh();
        rightButtons.Refresh();
        bannerButton.Refresh();
        RefreshChests();
    }

    public void RefreshChests()
    {
        starChest.Refresh();
        levelChest.Refresh();
    }

    /// <summary>Returns the gains that the home page has not shown yet, with their targets: the chests or the features' buttons.</summary>
    public IEnumerable<(LevelGain Gain, Visual Target, Action OnLanded)> FindGains()
    {
        foreach (var bar in new[] { starChest, levelChest })
            if (bar.Chest.Gain.NotShownAtHome > 0) yield return (bar.Chest.Gain, bar.Picture, bar.Refresh);
        foreach (var feature in Features.I.All)
            if ((leftButtons.FindButton(feature) ?? rightButtons.FindButton(feature)) is { IsActive: true } button)
                foreach (var gain in feature.LevelGains.Where(gain => gain.NotShownAtHome > 0)) yield return (gain, button.IconBox, Refresh);
    }

    protected override void OnCreate()
    {
        PlayButton.ScaleTo(1.03f, 0.9f).With(Ease.InOutSine).Forever().PingPong().AtHalfFrameRate();
        // An invitation can expire while the home screen is open.
        Scope.Every(1, bannerButton.Refresh);
    }
}
