namespace Trillium.Kit;

/// <summary>A player's picture: an animal, and the colour behind it.</summary>
public sealed record Portrait(string Animal, ColorFamily Background)
{
    /// <summary>Number of portraits from which <see cref="FromName"/> chooses. Never change it: the neighbours would all look different.</summary>
    const int FromNameCount = 11;

    /// <summary>The animals that players can choose, each with its default background. Add new ones at the end, because of
    /// <see cref="FromName"/>.</summary>
    public static IReadOnlyList<Portrait> All { get; } =
    [
        new("rabbit", Look.Berry), new("fox", Look.Petal), new("owl", Look.Sky), new("panda", Look.Leaf),
        new("frog", Look.Honey), new("mouse", Look.Petal), new("bear", Look.Sky), new("cat", Look.Berry),
        new("duckling", Look.Sky), new("fawn", Look.Leaf), new("hedgehog", Look.Leaf), new("raccoon", Look.Honey),
    ];

    /// <summary>All background colours. Each can be combined with each animal.</summary>
    public static IReadOnlyList<ColorFamily> Backgrounds { get; } = [Look.Leaf, Look.Honey, Look.Petal, Look.Berry, Look.Sky];

    /// <summary>Initial portrait of the player of this device.</summary>
    public static Portrait Default => All[0];

    /// <summary>Name of the small picture for lists.</summary>
    public string Picture => $"animals/{Animal}";

    /// <summary>Name of the picture for sizes of 130 units and more.</summary>
    public string LargePicture => $"portraits/{Animal}";

    /// <summary>The stored form, such as "fox/sky".</summary>
    public string Code => $"{Animal}/{Background.Name}";

    /// <summary>Returns the portrait with this code; null if the animal is unknown.</summary>
    public static Portrait? Find(string code) =>
        code.Split('/') is [var animal, .. var rest] && All.FirstOrDefault(portrait => portrait.Animal == animal) is { } found
            ? found with { Background = Backgrounds.FirstOrDefault(family => rest is [var name] && family.Name == name) ?? found.Background } : null;

    /// <summary>Returns the portrait that a player has chosen, or else one that depends on the name.</summary>
    public static Portrait ForPlayer(string chosenCode, string name) => Find(chosenCode) ?? FromName(name);

    /// <summary>Returns a portrait that depends only on the name, for players whose own choice is unknown. Never <see cref="Default"/>.</summary>
    public static Portrait FromName(string name) => All[1 + (int)(name.Aggregate(0u, (hash, letter) => hash * 31 + letter) % FromNameCount)];
}
