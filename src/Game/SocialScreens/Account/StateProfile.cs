using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Identity;
using Trillium.Kit;
using Trillium.Shop;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>How others see the player: name, portrait and country. Below it what they have reached.</summary>
public sealed class StateProfile : SocialPopUp
{
    public const string Id = "Profile";

    const int ShortestName = 3, LongestName = 50;

    /// <summary>The one for all others comes first: whoever has chosen none yet begins at the top of the list.</summary>
    readonly Country[] countries = [Countries.I.All[^1], .. Countries.I.All.SkipLast(1)];
    readonly LargeAvatar avatar;
    readonly InputField name;
    readonly DropDown? country;
    readonly Switcher what = new("Portrait", "Colour") { Y = 679, Size = new(520, 78) };
    readonly PortraitGrid portraits;
    readonly FrameRow frames = new() { Y = 860 };
    readonly PushButton save;
    readonly Label safety = new("", Look.Text with { Size = 36, Weight = FontWeight.ExtraBold })
    {
        Anchor = Anchor.Fill, Size = new(-400, 0), Position = new(-62, -26), Align = TextAlign.Left, Shrinks = true,
    };
    readonly PushButton link = new("", Look.Sky)
    {
        Anchor = Anchor.Right, Position = new(-132, -6), Size = new(210, 84), OnClick = () => SocialPopUpManager.ShowPopUp(new StateAccount()),
    };

    public StateProfile()
    {
        Name = "SetUpProfile";
        // Whoever has a name has chosen where they play for.
        var isFixed = SocialAccountData.UserName.Length > 0 && Countries.I.Find(SocialAccountData.UserCountry) != countries[0];
        var strip = StateAccount.IsOffered ? 150 : 0;
        Children =
        [
            Panel = new Panel("Profile", Look.Sky)
            {
                Y = 920, Size = new(996, 1620 + strip), OnClose = OnClickClose,
                Header = new Image(SeasonArt.Of("portraits/header")) { Y = 387 },
                Children =
                [
                    avatar = new(SocialAccountData.UserPortrait) { Position = new(-250, 397) },
                    Words("Your name", 270),
                    name = new("Name") { Position = new(190, 343), Size = new(436, 96), Limit = LongestName, Text = SocialAccountData.UserName },
                    Words("Your country", 440),
                    isFixed ? CountrySign(Countries.I.Find(SocialAccountData.UserCountry))
                        : country = new([.. countries.Select(each => new Choice(each.Name.Split(" (")[0], each.Flag))])
                        {
                            Position = new(190, 511), Size = new(436, 96),
                            Chosen = countries.IndexOf(Countries.I.Find(SocialAccountData.UserCountry)),
                        },
                    what, frames,
                    portraits = new(avatar.Portrait) { Y = 858 },
                    new Row
                    {
                        Y = 1128, Gap = 16,
                        Children =
                        [
                            Reached("kit/home", SocialAccountData.UserLevel, "Level"),
                            Reached("kit/book", ThemeManager.I.Items.Sum(theme => theme.TotalCollectedPieces), "Pieces"),
                            Reached("kit/trophy", Achievement.Reached, "Awards"),
                        ],
                    },
                    .. strip > 0 ? new[] { Safety() } : [],
                    save = new("SAVE", Look.Honey) { Y = 1350 + strip, Size = new(490, 164), OnClick = Save },
                    new Control("delete")
                    {
                        Y = 1492 + strip, Size = new(360, 70), OnClick = () => SocialPopUpManager.ShowPopUp(new SocialPopUpDeleteAccount()),
                        Children =
                        [
                            new Label("Delete account", Look.Text with { Size = 32, Top = Look.Petal.Deep }) { Anchor = Anchor.Center },
                            new PressFeel(),
                        ],
                    },
                ],
            },
        ];
        // Each animal has its own frame until the player has chosen one.
        portraits.Chosen += portrait =>
            Wear(avatar.Portrait == Portrait.Find(avatar.Portrait.Animal) ? portrait : portrait with { Ground = avatar.Portrait.Ground });
        frames.Chosen += ground => Wear(avatar.Portrait with { Ground = ground });
        what.Changed += _ => Turn();
        Turn();
        name.Changed += Refresh;
        name.Confirmed += save.Click;
        country?.Changed += _ => Refresh();
        if (name.Text.Length == 0) FirstField = name;
        TellSafety();
        Refresh();
    }

    /// <summary>The player may have logged out meanwhile.</summary>
    public override void OnAppearAfterDismissHigherState() => TellSafety();

    protected override void OnCreate() => CloudSave.LookForOthers(this, TellSafety);

    string Country => country is null ? SocialAccountData.UserCountry : countries[country.Chosen].Code;

    void Turn()
    {
        (portraits.Active, frames.Active) = (what.Chosen == 0, what.Chosen == 1);
        frames.Portrait = avatar.Portrait;
    }

    void Wear(Portrait portrait)
    {
        avatar.Portrait = frames.Portrait = portrait;
        avatar.Appear(seconds: 0.2f);
        Refresh();
    }

    /// <summary>It can be saved once something has changed.</summary>
    void Refresh() => save.Interactable = name.Text.Trim() != SocialAccountData.UserName || Country != SocialAccountData.UserCountry
        || avatar.Portrait != SocialAccountData.UserPortrait;

    void Save()
    {
        var chosen = name.Text.Trim();
        if (chosen.Length < ShortestName)
        {
            Sounds.I.Play("ui_decline");
            Hint.Show($"A name has {ShortestName} letters or more", 700);
            return;
        }
        SocialPopUpManager.ShowLoading();
        Fields changes = new() { ["displayName"] = chosen, ["country"] = Country, [SocialAccountData.PortraitField] = avatar.Portrait.Text };
        UserManager.I.UpdateProfile(changes, success =>
        {
            SocialPopUpManager.HideLoading();
            if (!success)
            {
                SocialPopUpManager.ShowPopUp(new SocialPopUpNotice(LoginManager.IsLoggedIn
                    ? "That did not work. Please try again, or another name." : "The cloud cannot be reached. Please try again later."));
                return;
            }
            Rankings.I.Push();
            if (IsAlive) OnClickYes();
        });
    }

    void TellSafety() => (safety.Text, link.Text) = CloudSave.IsSafe ? ("Your garden is safe", "MORE") : ("Only on this device", "LINK");

    static Label Words(string text, float y) =>
        new(text, Look.Text with { Size = 31, Top = "#2A6B50" }) { Position = new(190, y), Size = new(416, 44), Align = TextAlign.Left };

    static Box CountrySign(Country country) => new()
    {
        Position = new(190, 511), Size = new(436, 96),
        Children =
        [
            new Skin("kit/field"),
            new Box { Anchor = Anchor.Left, X = 66, Size = new(64, 64), Children = [new Flag(country.Code)] },
            new Label(country.Name, Look.Text) { Anchor = Anchor.Fill, Size = new(-146, 0), X = 42, Align = TextAlign.Left, Shrinks = true },
        ],
    };

    /// <summary>Whether the garden would be found again on another device, and the way to that.</summary>
    Box Safety() => new()
    {
        Y = 1318, Size = new(820, 144),
        Children =
        [
            new Skin("kit/row"),
            new Image("icons/shield") { Anchor = Anchor.Left, Position = new(76, -6), Size = new(96, 96) },
            safety, link,
            new Label("Play it on others, too", Look.QuietText with { Size = 30 })
            {
                Anchor = Anchor.Fill, Size = new(-400, 0), Position = new(-62, 18), Align = TextAlign.Left, Shrinks = true,
            },
        ],
    };

    static Cell Reached(string picture, int number, string what) => new()
    {
        Size = new(262, 218),
        Children =
        [
            new Image(picture) { Y = 66, Size = new(96, 96) },
            new Label(Number.Group(number), Look.Text with { Size = 44, Weight = FontWeight.ExtraBold }) { Y = 140 },
            new Label(what, Look.QuietText with { Size = 29 }) { Y = 180 },
        ],
    };
}
