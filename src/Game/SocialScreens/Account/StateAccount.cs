using Trillium.Engine;
using Trillium.Kit;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>The ways in which a garden can follow its player to other devices.</summary>
public sealed class StateAccount : SocialPopUp
{
    const float FirstWay = 960, BetweenWays = 172;

    readonly Label safety = new("", Look.Text with { Size = 42 }) { Y = 795, Size = new(780, 120), Wraps = true };

    public StateAccount()
    {
        Name = "Account";
        List<Control> ways =
        [
            Way("Show a code", "For your other device", "account/way-device", () => SocialPopUpManager.ShowPopUp(new SocialPopUpShowCode())),
            Way("Type a code", "From your other device", "account/way-key", () => Start(SignInType.Device)),
        ];
        // Who keeps the garden by an e-mail needs no second way.
        if (!SocialAccountData.IsLinked(SignInType.Facebook) || SocialAccountData.IsOpenPassID || SocialAccountData.IsLinked(SignInType.OpenPass))
            Offer(SignInType.OpenPass, "Passkey", "account/way-key");
        Offer(SignInType.Facebook, "E-mail", "account/way-letter");

        void Offer(SignInType type, string name, string picture)
        {
            if (!LoginManager.I.Providers.ContainsKey(type)) return;
            ways.Add(SocialAccountData.IsLinked(type) ? Way(name, "Log out", picture, () => Leave(type))
                : Way(name, "Sign in as one of the invented people", picture, () => Start(type)));
        }

        for (var i = 0; i < ways.Count; i++) ways[i].Y = FirstWay + i * BetweenWays;
        Children =
        [
            Panel = new Panel("Keep Your Garden Safe", Look.Sky)
            {
                Y = 940, Size = new(996, FirstWay + ways.Count * BetweenWays + 60), OnClose = OnClickClose,
                Header = new Image(SeasonArt.Of("account/header"))
                {
                    Y = 429, Children = [new Image("account/garden-jar") { Anchor = Anchor.Center, Size = new(556, 516) }],
                },
                Children =
                [
                    safety,
                    .. ways,
                ],
            },
        ];
        TellSafety();
    }

    /// <summary>Whether there is any way: on one machine alone a copy would save nothing.</summary>
    public static bool IsOffered => LoginManager.I.Providers.Count > 0;

    public override void OnAppearAfterDismissHigherState() => CloudSave.LookForOthers(this, TellSafety);

    protected override void OnCreate() => CloudSave.LookForOthers(this, TellSafety);

    void TellSafety() => safety.Text = CloudSave.IsSafe ? "Your garden is safe. It follows you to every device."
        : "Do this once, and your garden follows you to every device.";

    static void Start(SignInType type) => Game.Current.Scope.Run(SignInRoad.Walk(type), "The way to an account");

    /// <summary>On this device alone: the account still knows who it is.</summary>
    void Leave(SignInType type)
    {
        SocialAccountData.DidLogout(type).Value = true;
        OnClickClose();
    }

    static Label Words(string text, TextStyle style, float y) => new(text, style)
    {
        Anchor = Anchor.Left, Pivot = new(0, 0.5f), Position = new(172, y), Size = new(560, 60), Align = TextAlign.Left, Shrinks = true,
    };

    static Control Way(string name, string about, string picture, Action choose) => new(name)
    {
        Size = new(860, 156), OnClick = choose,
        Children =
        [
            new Skin("kit/row"),
            new Box { Anchor = Anchor.Left, Position = new(90, -6), Size = new(108, 108), Children = [new Icon("kit/portrait-honey")] },
            new Box { Anchor = Anchor.Left, Position = new(90, -6), Size = new(84, 84), Children = [new Icon(picture)] },
            Words(name, Look.Text with { Size = 42, Weight = FontWeight.ExtraBold }, -32),
            Words(about, Look.QuietText with { Size = 32 }, 20),
            new Image("icons/next") { Anchor = Anchor.Right, Position = new(-62, -6), Size = new(62, 62) },
            new PressFeel(),
        ],
    };
}
