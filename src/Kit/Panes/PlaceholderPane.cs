using System.Numerics;
using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Stands in the place of a list that cannot be shown: the rabbit at the garden gate, one sentence and, where something can be done
/// about it, a button.</summary>
public sealed class SituationPane : Box
{
    const float FadeTime = 0.2f;
    /// <summary>How much of the door is seen while it stands open.</summary>
    const float OpenDoor = 0.36f;

    readonly Image rabbit;
    readonly Box door, sign;
    readonly Label text;
    readonly PushButton button;
    Situation? shown;

    public SituationPane() : base("situation")
    {
        Size = new(880, 1048);
        Children =
        [
            new Card { Anchor = Anchor.Fill, Size = new(44, 32), Y = 10 },
            new Image(SeasonArt.Of("gate/gate"))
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
        button.Clicked += () => Answered?.Invoke();
    }

    /// <summary>Its button was pressed.</summary>
    public event Action? Answered;

    /// <param name="words">What it says; the usual sentence unless given.</param>
    public void Show(Situation situation, string words = "")
    {
        var isNew = shown != situation;
        shown = situation;
        var (picture, sentence, answer) = situation switch
        {
            Situation.Locked => ("locked", "Opens later", ""),
            Situation.Offline => ("calls", "The cloud cannot be reached", ""),
            Situation.Outdated => ("calls", "The cloud is too old for this game", ""),
            Situation.Waiting => ("knocks", "One moment, please", ""),
            Situation.Unnamed => ("unnamed", "What is your name?", "Choose"),
            Situation.Empty => ("looks", "Nobody is here yet", ""),
            _ => ("sorry", "That did not work", "Try again"),
        };
        text.Text = words.Length > 0 ? words : sentence;
        button.Active = answer.Length > 0;
        (text.Y, text.Height) = button.Active ? (810, 90) : (886, 200);
        if (!isNew) return;
        button.Text = answer;
        rabbit.Picture = Picture.Find($"gate/rabbit-{picture}");
        rabbit.Size = rabbit.Picture.Size * 1.35f;
        Turn(situation);
        sign.DestroyChildren();
        if (SignOf(situation) is { } hung) sign.Add(hung);
        Alpha = 0;
        this.FadeTo(1, FadeTime);
    }

    void Turn(Situation situation)
    {
        var isOpen = situation is Situation.Unnamed or Situation.Empty;
        (door.Position, door.Rotation) = situation == Situation.Failed ? (new Vector2(650, 430), 17) : (new Vector2(isOpen ? 550 : 618, 436), 0);
        door.Scale = new(isOpen ? OpenDoor : 1, 1);
    }

    /// <summary>What hangs at the gate.</summary>
    static Box? SignOf(Situation situation) => situation switch
    {
        Situation.Locked => new Image("icons/lock") { Y = 150, Size = new(136, 136) },
        Situation.Offline or Situation.Outdated => new Image("gate/tin") { Y = -8, Size = new(92, 92) },
        Situation.Waiting => new Image("kit/portrait-leaf")
        {
            Size = new(166, 166), Children = [new Spinner { Anchor = Anchor.Center, Size = new(118, 118) }],
        },
        _ => null,
    };
}
