using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>Five stars to choose from.</summary>
public sealed class StarRow : Row
{
    const float Side = 128;

    readonly Action changed;
    readonly List<Image> stars = [];

    public StarRow(Action changed)
    {
        this.changed = changed;
        Gap = 8;
        for (var number = 1; number <= 5; number++)
        {
            var count = number;
            var star = new Image("icons/star-empty") { Anchor = Anchor.Fill, Size = default };
            stars.Add(star);
            Add(new Control($"{number} stars") { Size = new(Side, Side), OnClick = () => Choose(count), Children = [star, new PressFeel()] });
        }
    }

    /// <summary>How many are chosen; 0 until one is touched.</summary>
    public int Chosen { get; private set; }

    void Choose(int count)
    {
        Chosen = count;
        changed();
        foreach (var (index, star) in stars.Index())
        {
            var isFull = index < count;
            star.Picture = Picture.Find(isFull ? "kit/star" : "icons/star-empty");
            if (isFull) star.Punch(0.25f, 0.25f).After(index * 0.05f);
        }
    }
}
