namespace Trillium.Kit;

/// <summary>A player's picture: an animal and its background, which is also the colour of the frame.</summary>
public sealed record Portrait(string Animal, ColorFamily Background)
{
    /// <summary>All portraits that players can choose.</summary>
    public static IReadOnlyList<Portrait> All { get; } =
    [
        new("rabbit", Look.Berry), new("fox", Look.Petal), new("owl", Look.Sky), new("panda", Look.Leaf),
        new("frog", Look.Honey), new("mouse", Look.Petal), new("bear", Look.Sky), new("cat", Look.Berry),
        new("duckling", Look.Sky), new("fawn", Look.Leaf), new("hedgehog", Look.Leaf), new("raccoon", Look.Honey),
    ];

    /// <summary>All backgrounds. Each can be combined with each animal.</summary>
    public static IReadOnlyList<ColorFamily> Backgrounds { get; } = [Look.Leaf, Look.Honey, Look.Petal, Look.Berry, Look.Sky];

    /// <summary>For a player who has not chosen one.</summary>
    public static Portrait Default => All[0];

    /// <summary>Small picture for lists.</summary>
    public string Picture => $"animals/{Animal}";

    /// <summary>Picture for sizes of 130 units and more. The ears extend above the frame.</summary>
    public string LargePicture => $"portraits/{Animal}";

    /// <summary>The stored form, such as "fox/sky".</summary>
    public string Code => $"{Animal}/{Background.Name}";

    /// <summary>Returns null for an invalid code. An animal without a background gets its default one.</summary>
    public static Portrait? Find(string text) =>
        text.Split('/') is [var animal, .. var rest] && All.FirstOrDefault(portrait => portrait.Animal == animal) is { } found
            ? found with { Background = Backgrounds.FirstOrDefault(family => rest is [var name] && family.Name == name) ?? found.Background } : null;

    /// <summary>Returns the portrait that a player has chosen, or else one that depends on the name, so that it is always the same.</summary>
    public static Portrait FindOrDefault(string chosen, string name) => Find(chosen) ?? FromName(name);

    /// <summary>Returns a portrait that depends on the name. Never <see cref="Default"/>, which stands for this player.</summary>
    public static Portrait FromName(string name) => All[1 + (int)(name.Aggregate(0u, (sum, letter) => sum * 31 + letter) % (All.Count - 1))];
}
