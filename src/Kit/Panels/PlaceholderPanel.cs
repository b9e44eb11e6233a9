using System.Numerics;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Kit;

/// <summary>Explains why content is not available, and shows a button if that can help.</summary>
public sealed class PlaceholderPanel : Box
{
    const float FadeTime = 0.2f;
    /// <summary>Visible width of the open garden door, relative to the closed one.</summary>
    const float OpenDoorScale = 0.36f;

    readonly Image rabbit;
    readonly Box door, sign;
    readonly Label text;
    readonly PushButton button;
    PlaceholderReason? shownReason;

    public PlaceholderPanel() : base("situation")
    {
        Size = new(880, 1048);
        Children =
        [
            new Card { Anchor = Anchor.Fill, Size = new(44, 32), Y = 10 },
            new Image(SeasonArt.FindPicture("gate/gate"))
            {
                Pivot = new(0.5f, 0),
                Children =
                [
                    door = new() { Anchor = Anchor.TopLeft, Children = [new Image("gate/gate-door") { Anchor = Anchor.Center }] },
                    sign = new() { Anchor = Anchor.TopLeft, Position = new(618, 300) },
                    rabbit = new("gate/rabbit-looks") { Anchor = Anchor.TopLeft, Pivot = default, Position = new(65, 200), Size = new(405, 499.5f) },
                ],
            },
            new Fill { Y = 734, Size = new(872, 8), Tint = "#E4CF9D" },
            text = new("", Look.Text with { Size = 58 }) { Width = 780, Wraps = true },
            button = new("", Look.Honey) { Y = 948, Size = new(400, 124) },
        ];
        button.Clicked += () => ButtonClicked?.Invoke();
    }

    public event Action? ButtonClicked;

    /// <param name="customText">Text to show instead of the default one for the reason.</param>
    public void Show(PlaceholderReason reason, string customText = "")
    {
        var isNewReason = shownReason != reason;
        shownReason = reason;
        var (picture, defaultText, buttonText) = reason switch
        {
            PlaceholderReason.Locked => ("locked", "Closed for now", ""),
            PlaceholderReason.Offline => ("calls", $"The server cannot be reached{GetServerLine()}", ""),
            PlaceholderReason.Outdated => ("calls", "The server needs an update", ""),
            PlaceholderReason.Loading => ("knocks", "One moment, please", ""),
            PlaceholderReason.ProfileIncomplete => ("unnamed", "What is your name?", "Choose"),
            PlaceholderReason.Empty => ("looks", "Nobody is here yet", ""),
            _ => ("sorry", "That did not work", "Try again"),
        };
        text.Text = customText.Length > 0 ? customText : defaultText;
        button.Active = buttonText.Length > 0;
        (text.Y, text.Height) = button.Active ? (810, 90) : (886, 200);
        if (!isNewReason) return;
        button.Text = buttonText;
        rabbit.Picture = Picture.Find($"gate/rabbit-{picture}");
        rabbit.Size = rabbit.Picture.Size * 1.35f;
        ShowDoor(reason);
        sign.DestroyChildren();
        if (CreateSign(reason) is { } newSign) sign.Add(newSign);
        Alpha = 0;
        this.FadeTo(1, FadeTime);
    }

    void ShowDoor(PlaceholderReason reason)
    {
        var isOpen = reason is PlaceholderReason.ProfileIncomplete or PlaceholderReason.Empty;
        (door.Position, door.Rotation) = reason == PlaceholderReason.Failed ? (new Vector2(650, 430), 17) : (new Vector2(isOpen ? 550 : 618, 436), 0);
        door.Scale = new(isOpen ? OpenDoorScale : 1, 1);
    }

    /// <summary>Creates the sign that hangs at the gate; null if the reason has none.</summary>
    static Box? CreateSign(PlaceholderReason reason) => reason switch
    {
        PlaceholderReason.Locked => new Image("icons/lock") { Y = 150, Size = new(136, 136) },
        PlaceholderReason.Offline or PlaceholderReason.Outdated => new Image("gate/tin") { Y = -8, Size = new(92, 92) },
        PlaceholderReason.Loading => new Image("kit/portrait-leaf")
        {
            Size = new(166, 166), Children = [new Spinner { Anchor = Anchor.Center, Size = new(118, 118) }],
        },
        _ => null,
    };

    /// <summary>Returns a line with the server's address, which the player may have chosen long ago. Empty if the cloud runs on this
    /// computer.</summary>
    static string GetServerLine() => Uri.TryCreate(Game.Current.Find<ICloud>()?.Address, UriKind.Absolute, out var url)
        ? $"\n<size=70%>{url.GetComponents(UriComponents.SchemeAndServer, UriFormat.UriEscaped)}</size>" : "";
}
