namespace Trillium.Kit;

/// <summary>An animal as a player's picture, with the ground it stands on, which is also the colour of its frame.</summary>
public sealed record Portrait(string Animal, Family Ground)
{
    /// <summary>All that one can choose.</summary>
    public static IReadOnlyList<Portrait> All { get; } =
    [
        new("rabbit", Look.Berry), new("fox", Look.Petal), new("owl", Look.Sky), new("panda", Look.Leaf),
        new("frog", Look.Honey), new("mouse", Look.Petal), new("bear", Look.Sky), new("cat", Look.Berry),
        new("duckling", Look.Sky), new("fawn", Look.Leaf), new("hedgehog", Look.Leaf), new("raccoon", Look.Honey),
    ];

    /// <summary>Each animal can stand on each of them.</summary>
    public static IReadOnlyList<Family> Grounds { get; } = [Look.Leaf, Look.Honey, Look.Petal, Look.Berry, Look.Sky];

    /// <summary>Of who has chosen none.</summary>
    public static Portrait Usual => All[0];

    /// <summary>Small, for lists.</summary>
    public string Picture => $"animals/{Animal}";

    /// <summary>For 130 units and more: its ears rise above the frame.</summary>
    public string LargePicture => $"portraits/{Animal}";

    /// <summary>As it is stored: "fox/sky".</summary>
    public string Text => $"{Animal}/{Ground.Name}";

    /// <summary>Null for a text that is no portrait. An animal alone stands on its usual ground.</summary>
    public static Portrait? Find(string text) =>
        text.Split('/') is [var animal, .. var rest] && All.FirstOrDefault(portrait => portrait.Animal == animal) is { } usual
            ? usual with { Ground = Grounds.FirstOrDefault(ground => rest is [var name] && ground.Name == name) ?? usual.Ground } : null;

    /// <summary>What somebody has chosen. Of who has not it hangs on the name, so that one meets it again.</summary>
    public static Portrait Of(string chosen, string name) => Find(chosen) ?? OfName(name);

    /// <summary>That of somebody else: the player's own usual one is left out.</summary>
    public static Portrait OfName(string name) => All[1 + (int)(name.Aggregate(0u, (sum, letter) => sum * 31 + letter) % (All.Count - 1))];
}
