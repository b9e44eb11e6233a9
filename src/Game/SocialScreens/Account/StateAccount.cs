using Trillium.Engine;
using Trillium.Kit;
using Trillium.Social;
using Trillium.Sync;

namespace Trillium.SocialScreens;

/// <summary>Offers ways to play with the same garden (the saved progress) on several devices.</summary>
public sealed class StateAccount : SocialPopUp
{
    const float FirstOptionY = 960, OptionDistance = 172;

    readonly Label safetyLabel = new("", Look.Text with { Size = 42 }) { Y = 795, Size = new(780, 120), Wraps = true };

    public StateAccount()
    {
        Name = "Account";
        List<Control> options =
        [
            CreateOption("Show a code", "For your other device", "account/way-device", () => SocialPopUpManager.ShowPopUp(new SocialPopUpShowCode())),
            CreateOption("Type a code", "From your other device", "account/way-key", () => StartSignIn(SignInType.Device)),
        ];
        // Offer a passkey, except to players who sign in only by e-mail. SignInType.Facebook stands for e-mail.
        if (!SocialAccountData.HasActiveLink(SignInType.Facebook)
            || SocialAccountData.IsOpenPassID || SocialAccountData.HasActiveLink(SignInType.OpenPass))
            AddProvider(SignInType.OpenPass, "Passkey", "account/way-key");
        AddProvider(SignInType.Facebook, "E-mail", "account/way-letter");

        void AddProvider(SignInType type, string name, string picture)
        {
            if (!LoginManager.I.Providers.ContainsKey(type)) return;
            options.Add(SocialAccountData.HasActiveLink(type) ? CreateOption(name, "Log out", picture, () => LogOut(type))
                : CreateOption(name, "Sign in as one of the invented people", picture, () => StartSignIn(type)));
        }

        for (var i = 0; i < options.Count; i++) options[i].Y = FirstOptionY + i * OptionDistance;
        Children =
        [
            Panel = new Panel("Keep Your Garden Safe", Look.Sky)
            {
                Y = 940, Size = new(996, FirstOptionY + options.Count * OptionDistance + 60), OnClose = OnClickClose,
                Header = new Image(SeasonArt.FindPicture("account/header"))
                {
                    Y = 429, Children = [new Image("account/garden-jar") { Anchor = Anchor.Center, Size = new(556, 516) }],
                },
                Children =
                [
                    safetyLabel,
                    .. options,
                ],
            },
        ];
        UpdateSafetyLabel();
    }

    /// <summary>Whether this popup is available. It needs at least one identity provider.</summary>
    public static bool IsOffered => LoginManager.I.Providers.Count > 0;

    public override void OnAppearAfterDismissHigherState() => CloudSave.CheckForOtherDevices(this, UpdateSafetyLabel);

    protected override void OnCreate() => CloudSave.CheckForOtherDevices(this, UpdateSafetyLabel);

    void UpdateSafetyLabel() => safetyLabel.Text = CloudSave.IsRecoverable ? "Your garden is safe. It follows you to every device you link."
        : SocialAccountData.DeviceCount > 1 ? "Your garden is also on another device. Keep at least one device!"
        : "Link another device, and your garden follows you there";

    static void StartSignIn(SignInType type) => Game.Current.Scope.Run(SignInFlow.Run(type), "Sign-in");

    /// <summary>Marks the provider as logged out on this device. The player stays signed in to the account.</summary>
    void LogOut(SignInType type)
    {
        SocialAccountData.DidLogout(type).Value = true;
        OnClickClose();
    }

    static Label CreateLabel(string text, TextStyle style, float y) => new(text, style)
    {
        Anchor = Anchor.Left, Pivot = new(0, 0.5f), Position = new(172, y), Size = new(560, 60), Align = TextAlign.Left, ShrinksToFit = true,
    };

    static Control CreateOption(string name, string description, string picture, Action onChosen) => new(name)
    {
        Size = new(860, 156), OnClick = onChosen,
        Children =
        [
            new Skin("kit/row"),
            new Box { Anchor = Anchor.Left, Position = new(90, -6), Size = new(108, 108), Children = [new Icon("kit/portrait-honey")] },
            new Box { Anchor = Anchor.Left, Position = new(90, -6), Size = new(84, 84), Children = [new Icon(picture)] },
            CreateLabel(name, Look.Text with { Size = 42, Weight = FontWeight.ExtraBold }, -32),
            CreateLabel(description, Look.SecondaryText with { Size = 32 }, 20),
            new Image("icons/next") { Anchor = Anchor.Right, Position = new(-62, -6), Size = new(62, 62) },
            new PressEffect(),
        ],
    };
}
