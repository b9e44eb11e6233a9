using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Identity;
using Trillium.Kit;
using Trillium.Shop;
using Trillium.Social;
using Trillium.Sync;

namespace Trillium.SocialScreens;

/// <summary>Edits the player's public name, portrait and country. Also shows what they have achieved.</summary>
public sealed class StateProfile : SocialPopUp
{
    public const string Id = "Profile";

    const int MinNameLength = 3;

    /// <summary>Countries in the list. The first entry stands for all that are not listed.</summary>
    readonly Country[] countries = [Countries.I.All[^1], .. Countries.I.All.SkipLast(1)];
    /// <summary>The profile when this popup was opened. Before the sign-in, the one last used on this device.</summary>
    readonly Fields shownProfile = CreateFields(LastProfile.Name, LastProfile.Country, LastProfile.Portrait);
    readonly LargeAvatar avatar;
    readonly InputField nameField;
    readonly DropDown? countryList;
    readonly SegmentedControl tabs = new("Portrait", "Colour") { Y = 679, Size = new(520, 78) };
    readonly PortraitGrid portraits;
    readonly BackgroundRow backgrounds = new() { Y = 860 };
    readonly PushButton saveButton;
    readonly Label gardenSafetyLabel = new("", Look.Text with { Size = 36, Weight = FontWeight.ExtraBold })
    {
        Anchor = Anchor.Fill, Size = new(-400, 0), Position = new(-62, -26), Align = TextAlign.Left, ShrinksToFit = true,
    };
    readonly Label gardenHintLabel = new("", Look.SecondaryText with { Size = 30 })
    {
        Anchor = Anchor.Fill, Size = new(-400, 0), Position = new(-62, 18), Align = TextAlign.Left, ShrinksToFit = true,
    };
    readonly PushButton linkButton = new("", Look.Sky)
    {
        Anchor = Anchor.Right, Position = new(-132, -6), Size = new(210, 84), OnClick = () => SocialPopUpManager.ShowPopUp(new StateAccount()),
    };

    public StateProfile()
    {
        Name = "SetUpProfile";
        // A player with a name cannot replace a known country any more.
        var isCountryFixed = SocialAccountData.UserName.Length > 0 && Countries.I.Find(SocialAccountData.UserCountry) != countries[0];
        var safetyHeight = StateAccount.IsOffered ? 150 : 0;
        var suggestedName = LastProfile.Name.Length > 0 ? LastProfile.Name : Game.Find<StartOptions>()?.Player ?? "";
        var isNameUnsaved = SocialAccountData.NeedToSetProfile && suggestedName.Length >= MinNameLength;
        Children =
        [
            Panel = new Panel("Profile", Look.Sky)
            {
                Y = 920, Size = new(996, 1620 + safetyHeight), OnClose = OnKeyBack,
                Header = new Image(SeasonArt.FindPicture("portraits/header")) { Y = 387 },
                Children =
                [
                    avatar = new(LastProfile.Portrait) { Position = new(-250, 397) },
                    CreateLabel(isNameUnsaved ? "Press SAVE to use this name" : "Your name", 270),
                    nameField = new("Name")
                    {
                        Position = new(190, 343), Size = new(436, 96), MaxLength = CloudSettings.Default.MaxNameLength, Text = suggestedName,
                    },
                    CreateLabel(isCountryFixed ? "Your country" : "Your country: choose once", 440),
                    isCountryFixed ? CreateCountrySign(Countries.I.Find(SocialAccountData.UserCountry))
                        : countryList = new([.. countries.Select(each => new DropDownItem(each.Name.Split(" (")[0], each.Flag))])
                        {
                            Position = new(190, 511), Size = new(436, 96),
                            SelectedIndex = countries.IndexOf(Countries.I.Find(LastProfile.Country)),
                        },
                    tabs, backgrounds,
                    portraits = new(avatar.Portrait) { Y = 858 },
                    new Row
                    {
                        Y = 1128, Gap = 16,
                        Children =
                        [
                            CreateStatistic("kit/home", SocialAccountData.UserLevel, "Level"),
                            CreateStatistic("kit/book", ThemeManager.I.Items.Sum(theme => theme.TotalCollectedPieces), "Pieces"),
                            CreateStatistic("icons/medal-gold", Achievement.ReachedCount, "Awards"),
                        ],
                    },
                    .. safetyHeight > 0 ? new[] { CreateSafetyRow() } : [],
                    saveButton = new("SAVE", Look.Honey) { Y = 1350 + safetyHeight, Size = new(490, 164), OnClick = Save },
                    new Control("delete")
                    {
                        Y = 1492 + safetyHeight, Size = new(360, 70), OnClick = () => SocialPopUpManager.ShowPopUp(new SocialPopUpDeleteAccount()),
                        Children =
                        [
                            new Label("Delete account", Look.Text with { Size = 32, Top = Look.Petal.Deep }) { Anchor = Anchor.Center },
                            new PressEffect(),
                        ],
                    },
                ],
            },
        ];
        // Each animal has its own background, until the player chooses another background.
        var isBackgroundChosen = avatar.Portrait != Portrait.Find(avatar.Portrait.Animal);
        portraits.Chosen += portrait =>
            SetPortrait(isBackgroundChosen ? portrait with { Background = avatar.Portrait.Background } : portrait);
        backgrounds.Chosen += background =>
        {
            isBackgroundChosen = true;
            SetPortrait(avatar.Portrait with { Background = background });
        };
        tabs.SelectionChanged += _ => ShowTab();
        ShowTab();
        nameField.Changed += Refresh;
        nameField.Confirmed += saveButton.Click;
        countryList?.SelectionChanged += _ => Refresh();
        if (nameField.Text.Length == 0) InitialFocus = nameField;
        UpdateSafetyRow();
        Refresh();
    }

    /// <summary>The player may have logged out in the popup that was open above this one.</summary>
    public override void OnAppearAfterDismissHigherState() => UpdateSafetyRow();

    /// <summary>Closes the profile without saving it. The new portrait is already shown, so players may think that it is saved.</summary>
    public override void OnKeyBack()
    {
        if (saveButton.Interactable && SocialAccountData.UserName.Length > 0) Toast.Show("Your changes were not saved");
        base.OnKeyBack();
    }

    protected override void OnCreate() => CloudSave.CheckForOtherDevices(this, UpdateSafetyRow);

    string CountryCode => countryList is null ? SocialAccountData.UserCountry : countries[countryList.SelectedIndex].Code;

    void ShowTab()
    {
        (portraits.Active, backgrounds.Active) = (tabs.SelectedIndex == 0, tabs.SelectedIndex == 1);
        backgrounds.Portrait = avatar.Portrait;
    }

    void SetPortrait(Portrait portrait)
    {
        avatar.Portrait = backgrounds.Portrait = portrait;
        avatar.Appear(seconds: 0.2f);
        Refresh();
    }

    /// <summary>Whether something differs from the saved profile.</summary>
    bool HasChanges => nameField.Text.Trim() != SocialAccountData.UserName || CountryCode != SocialAccountData.UserCountry
        || avatar.Portrait != SocialAccountData.UserPortrait;

    void Refresh() => saveButton.Interactable = HasChanges;

    void Save()
    {
        var newName = nameField.Text.Trim();
        if (newName.Length < MinNameLength)
        {
            Sounds.I.Play("ui_decline");
            Toast.Show($"A name needs at least {MinNameLength} letters", 700);
            return;
        }
        SocialPopUpManager.ShowLoading();
        UserManager.I.UpdateProfile(GetChanges(), success =>
        {
            if (success || FirebaseManager.IsOffline) Complete(success);
            // The profile may have been saved although the answer was lost.
            else if (LoginManager.IsLoggedIn) UserManager.I.LoadUser(_ => Complete(!HasChanges));
            else Game.Current.Scope.Run(SaveAfterSignIn());
        });

        // The cloud deletes an account that has had no name for a month. The next sign-in opens a new one.
        IEnumerator<Wait> SaveAfterSignIn()
        {
            LoginManager.I.SignInAgain();
            yield return Wait.Until(() => !LoginManager.IsLoggingIn);
            UserManager.I.UpdateProfile(GetChanges(), Complete);
        }

        // Leaves out what is as before: the player may have changed it on another device meanwhile. A new account needs the whole profile.
        Fields GetChanges()
        {
            var changes = CreateFields(newName, CountryCode, avatar.Portrait);
            if (UserManager.I.CurrentUser is null || SocialAccountData.NeedToSetProfile) return changes;
            foreach (var (name, value) in shownProfile)
                if (Equals(value, changes[name])) changes.Remove(name);
            return changes;
        }

        void Complete(bool success)
        {
            SocialPopUpManager.HideLoading();
            if (!success)
            {
                SocialPopUpManager.ShowPopUp(new SocialPopUpNotice(LoginManager.IsLoggedIn && !FirebaseManager.IsOffline
                    ? "That did not work. Please try again or choose another name." : SocialPopUpNotice.OfflineText));
                return;
            }
            LastProfile.Update();
            Rankings.I.Push();
            if (IsAlive) OnClickYes();
        }
    }

    static Fields CreateFields(string name, string country, Portrait portrait) =>
        new() { ["displayName"] = name, ["country"] = country, [SocialAccountData.PortraitField] = portrait.Code };

    void UpdateSafetyRow() => (gardenSafetyLabel.Text, gardenHintLabel.Text, linkButton.Text) =
        CloudSave.IsRecoverable ? ("Your garden is safe", "Play on other devices, too", "MORE")
        : SocialAccountData.DeviceCount switch
        {
            null => ("Your garden", "Play on other devices, too", "MORE"),
            > 1 => ("Also on another device", "Keep at least one device!", "MORE"),
            _ => ("Only on this device", "Play on other devices, too", "LINK"),
        };

    static Label CreateLabel(string text, float y) =>
        new(text, Look.Text with { Size = 31, Top = "#2A6B50" })
        {
            Position = new(190, y), Size = new(416, 44), Align = TextAlign.Left, ShrinksToFit = true,
        };

    static Box CreateCountrySign(Country country) => new()
    {
        Position = new(190, 511), Size = new(436, 96),
        Children =
        [
            new Skin("kit/field"),
            new Box { Anchor = Anchor.Left, X = 66, Size = new(64, 64), Children = [new Flag(country.Code)] },
            new Label(country.Name, Look.Text) { Anchor = Anchor.Fill, Size = new(-146, 0), X = 42, Align = TextAlign.Left, ShrinksToFit = true },
        ],
    };

    /// <summary>Creates the row that tells whether the player's progress is on this device only.</summary>
    Box CreateSafetyRow() => new()
    {
        Y = 1318, Size = new(820, 144),
        Children =
        [
            new Skin("kit/row"),
            new Image("icons/shield") { Anchor = Anchor.Left, Position = new(76, -6), Size = new(96, 96) },
            gardenSafetyLabel, gardenHintLabel, linkButton,
        ],
    };

    static Cell CreateStatistic(string picture, int number, string caption) => new()
    {
        Size = new(262, 218),
        Children =
        [
            new Image(picture) { Y = 66, Size = new(96, 96) },
            new Label(NumberLabel.GroupThousands(number), Look.Text with { Size = 44, Weight = FontWeight.ExtraBold }) { Y = 140 },
            new Label(caption, Look.SecondaryText with { Size = 29 }) { Y = 180 },
        ],
    };
}
