using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Shows the one that is chosen of many; a press opens them all.</summary>
public sealed class DropDown : Control
{
    readonly Label label;
    readonly Icon icon;

    public DropDown(IReadOnlyList<Choice> choices) : base("drop-down")
    {
        Choices = choices;
        Size = new(480, 92);
        Children =
        [
            new Skin("kit/field"),
            new Box { Anchor = Anchor.Left, X = 66, Size = new(60, 60), Children = [icon = new("icons/globe")] },
            label = new("", Look.Text) { Anchor = Anchor.Fill, Size = new(-206, 0), X = 12, Align = TextAlign.Left, Shrinks = true, IsPlain = true },
            new Image("icons/down") { Anchor = Anchor.Right, X = -56, Size = new(54, 54) },
            new PressFeel(),
        ];
        Clicked += () => Above<Canvas>()!.Add(new DropList(this));
        Chosen = 0;
    }

    public IReadOnlyList<Choice> Choices { get; }

    /// <summary>The place of the one that is chosen. Setting it tells no listener.</summary>
    public int Chosen
    {
        get;
        set
        {
            field = value;
            var choice = Choices[value];
            label.Text = choice.Text;
            icon.Active = choice.Icon.Length > 0;
            if (icon.Active) icon.Picture = Picture.Find(choice.Icon);
        }
    }

    /// <summary>The player chose another one.</summary>
    public event Action<int>? Changed;

    internal void Choose(int index)
    {
        if (index == Chosen) return;
        Chosen = index;
        Changed?.Invoke(index);
    }
}
