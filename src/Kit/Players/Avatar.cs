using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A player's picture for lists: an animal on a round background, with the flag of the country.</summary>
public sealed class Avatar : Box
{
    readonly Icon background, animal;
    readonly Flag flag;

    public Avatar() : base("avatar")
    {
        Size = new(90, 90);
        Children =
        [
            background = new(BackgroundOf(Portrait.Default)),
            new Box { Anchor = CreateSquareAnchor(0.13f, 0.12f, 0.74f), Children = [animal = new(Portrait.Default.Picture)] },
            new Box { Anchor = CreateSquareAnchor(0.67f, 0.62f, 0.42f), Children = [flag = new()] },
        ];
    }

    public void Show(Portrait portrait, string countryCode)
    {
        animal.Picture = Picture.Find(portrait.Picture);
        background.Picture = Picture.Find(BackgroundOf(portrait));
        flag.Country = countryCode;
    }

    static string BackgroundOf(Portrait portrait) => $"kit/portrait-{portrait.Background.Name}";

    /// <summary>Returns the anchor of a square area, relative to the size of the avatar.</summary>
    static Anchor CreateSquareAnchor(float x, float y, float side) => new(new(x, y), new(x + side, y + side));
}
