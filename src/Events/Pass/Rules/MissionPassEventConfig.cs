using System.Text.Json.Serialization;

namespace Trillium.Events;

/// <summary>What a month's road asks for and gives.</summary>
public sealed record MissionPassEventConfig : DefaultEventConfig
{
    static readonly (string Art, string Ticket)[] looks = [("pass", "Spring_Pass"), ("pass/autumn", "Autumn_Pass")];

    /// <summary>The level, as the player sees it, from which on there is a road.</summary>
    public int LevelRequired { get; init; }

    /// <summary>The looks that seasons take in turn: 0 for spring, 1 for autumn. Without any it is always spring.</summary>
    public int[] Themes { get => field ?? []; init; }

    public CheckPointEntry[] Checkpoints { get => field ?? []; init; }

    /// <summary>Names, words and the bank; null when all of it is as usual.</summary>
    public MissionPassConfigData? Data { get; init; }

    /// <summary>The same, read and checked.</summary>
    [JsonIgnore] public PassPlan Plan => field ??= new(Checkpoints, Data);

    [JsonIgnore]
    public override string? Fault => base.Fault ?? (LevelRequired <= 0 ? "levelRequired is required"
        : Array.Exists(Themes, look => look < 0 || look >= looks.Length) ? "there is no such look in themes"
        : Plan.Fault);

    /// <summary>Returns the folder with the pictures of the road in a season, and the skin of the ticket on its button.</summary>
    public (string Art, string Ticket) LookOf(int season) => looks[Themes.Length == 0 || season <= 0 ? 0 : Themes[(season - 1) % Themes.Length]];
}
