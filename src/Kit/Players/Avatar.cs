using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A player's picture: an animal on a round ground, at its side the flag of the country.</summary>
public sealed class Avatar : Box
{
    /// <summary>The player's own animal; nobody else has it.</summary>
    const string Own = "rabbit";
    static readonly string[] animals =
        ["bear", "cat", "duckling", "fawn", "fox", "frog", "hedgehog", "mouse", "owl", "panda", "raccoon"];
    static readonly Family[] grounds = [Look.Petal, Look.Sky, Look.Leaf, Look.Honey];

    readonly Icon ground, animal;
    readonly Flag flag;

    public Avatar() : base("avatar")
    {
        Size = new(90, 90);
        Children =
        [
            ground = new(GroundOf(Look.Berry)),
            new Box { Anchor = Share(0.13f, 0.12f, 0.74f), Children = [animal = new($"animals/{Own}")] },
            new Box { Anchor = Share(0.67f, 0.62f, 0.42f), Children = [flag = new()] },
        ];
    }

    /// <summary>Shows somebody. The animal hangs on the name, so that one meets it again.</summary>
    public void Show(string name, string country, bool isOwn = false)
    {
        animal.Picture = Picture.Find($"animals/{(isOwn ? Own : AnimalOf(name))}");
        ground.Picture = Picture.Find(GroundOf(isOwn ? Look.Berry : grounds[Sum(name) / animals.Length % grounds.Length]));
        flag.Country = country;
    }

    /// <summary>The animal of somebody else.</summary>
    public static string AnimalOf(string name) => animals[Sum(name) % animals.Length];

    static uint Sum(string name) => name.Aggregate(0u, (sum, letter) => sum * 31 + letter);

    static string GroundOf(Family family) => $"kit/portrait-{family.Name}";

    /// <summary>A square part of it, in shares of its size.</summary>
    static Anchor Share(float x, float y, float side) => new(new(x, y), new(x + side, y + side));
}
