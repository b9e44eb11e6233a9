using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>A row of five stars, with which the player rates the game.</summary>
public sealed class StarRow : Row
{
    const float StarSize = 128;

    readonly Action onChanged;
    readonly List<Image> stars = [];

    public StarRow(Action onChanged)
    {
        this.onChanged = onChanged;
        Gap = 8;
        for (var number = 1; number <= 5; number++)
        {
            var count = number;
            var star = new Image("icons/star-empty") { Anchor = Anchor.Fill, Size = default };
            stars.Add(star);
            Add(new Control($"{number} stars")
            {
                Size = new(StarSize, StarSize), OnClick = () => Choose(count), Children = [star, new PressEffect()],
            });
        }
    }

    /// <summary>Number of chosen stars; 0 before the first tap.</summary>
    public int ChosenCount { get; private set; }

    void Choose(int count)
    {
        ChosenCount = count;
        onChanged();
        foreach (var (index, star) in stars.Index())
        {
            var isFull = index < count;
            star.Picture = Picture.Find(isFull ? "kit/star" : "icons/star-empty");
            if (isFull) star.Punch(0.25f, 0.25f).After(index * 0.05f);
        }
    }
}
