using System.Text.Json.Serialization;

namespace Trillium.Events;

/// <summary>Configuration of the mission pass: its checkpoints, texts and looks.</summary>
public sealed record MissionPassEventConfig : DefaultEventConfig
{
    static readonly (string Folder, string Skin)[] looks = [("pass", "Spring_Pass"), ("pass/autumn", "Autumn_Pass")];

    PassPlan? plan;

    /// <summary>Level number that unlocks the road, as shown to the player.</summary>
    public int LevelRequired { get; init; }

    /// <summary>Looks that the seasons use in turn: 0 for spring, 1 for autumn. Spring if empty.</summary>
    public int[] Themes { get => field ?? []; init; }

    public CheckPointEntry[] Checkpoints { get => field ?? []; init => (field, plan) = (value, null); }

    /// <summary>Names, texts and bonus bank; null for the defaults.</summary>
    public MissionPassConfigData? Data { get; init; }

    /// <summary>The checkpoints and <see cref="Data"/>, parsed and validated.</summary>
    [JsonIgnore] public PassPlan Plan => plan ??= new(Checkpoints, Data);

    [JsonIgnore]
    public override string? ValidationError => base.ValidationError ?? (LevelRequired <= 0 ? "levelRequired must be above 0"
        : Array.Exists(Themes, lookIndex => lookIndex < 0 || lookIndex >= looks.Length)
            ? "themes must be a list such as [0, 1], with 0 for spring and 1 for autumn"
        : Plan.ValidationError);

    /// <summary>Returns the folder with a season's pictures of the road, and the skin of the home button's ticket.</summary>
    public (string Folder, string Skin) GetLook(int turnNumber) =>
        looks[Themes.Length == 0 || turnNumber <= 0 ? 0 : Themes[(turnNumber - 1) % Themes.Length]];
}
