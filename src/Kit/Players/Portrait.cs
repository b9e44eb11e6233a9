namespace Trillium.Kit;

/// <summary>An animal as a player's picture, with the ground it stands on.</summary>
public sealed record Portrait(string Animal, Family Ground)
{
    /// <summary>All that one can choose.</summary>
    public static IReadOnlyList<Portrait> All { get; } =
    [
        new("rabbit", Look.Berry), new("fox", Look.Petal), new("owl", Look.Sky), new("panda", Look.Leaf),
        new("frog", Look.Honey), new("mouse", Look.Petal), new("bear", Look.Sky), new("cat", Look.Berry),
        new("duckling", Look.Sky), new("fawn", Look.Leaf), new("hedgehog", Look.Leaf), new("raccoon", Look.Honey),
    ];

    /// <summary>Of who has chosen none.</summary>
    public static Portrait Usual => All[0];

    /// <summary>Small, for lists.</summary>
    public string Picture => $"animals/{Animal}";

    /// <summary>For 130 units and more: its ears rise above the frame.</summary>
    public string LargePicture => $"portraits/{Animal}";

    /// <summary>The animal that somebody has chosen. Of who has not it hangs on the name, so that one meets it again.</summary>
    public static Portrait Of(string chosen, string name) => All.FirstOrDefault(portrait => portrait.Animal == chosen) ?? OfName(name);

    /// <summary>That of somebody else: the player's own usual one is left out.</summary>
    public static Portrait OfName(string name) => All[1 + (int)(name.Aggregate(0u, (sum, letter) => sum * 31 + letter) % (All.Count - 1))];
}
