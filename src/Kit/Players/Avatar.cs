using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A player's picture in a list: an animal on a round ground, at its side the flag of the country.</summary>
public sealed class Avatar : Box
{
    readonly Icon ground, animal;
    readonly Flag flag;

    public Avatar() : base("avatar")
    {
        Size = new(90, 90);
        Children =
        [
            ground = new(GroundOf(Portrait.Usual)),
            new Box { Anchor = Share(0.13f, 0.12f, 0.74f), Children = [animal = new(Portrait.Usual.Picture)] },
            new Box { Anchor = Share(0.67f, 0.62f, 0.42f), Children = [flag = new()] },
        ];
    }

    public void Show(Portrait portrait, string country)
    {
        animal.Picture = Picture.Find(portrait.Picture);
        ground.Picture = Picture.Find(GroundOf(portrait));
        flag.Country = country;
    }

    static string GroundOf(Portrait portrait) => $"kit/portrait-{portrait.Ground.Name}";

    /// <summary>A square part of it, in shares of its size.</summary>
    static Anchor Share(float x, float y, float side) => new(new(x, y), new(x + side, y + side));
}
