using System.Text.Json.Serialization;
using Trillium.Engine;

namespace Trillium.Events;

/// <summary>A season as earlier versions of the game have stored it: in several values. They stay until the season ends, for devices that still
/// run such a version.</summary>
/// <param name="id">The event's.</param>
sealed class EarlierSeason<TConfig, TProgress>(string id, JsonSerializerContext json)
    where TConfig : DefaultEventConfig
    where TProgress : class, new()
{
    readonly Stored<Season<TConfig, TProgress>> season = new($"{id}.season", new("", default, 0, null, null), Fate.Account, json);
    readonly Stored<TProgress> progress = new($"{id}.progress", new(), Fate.Account, json);
    readonly Stored<bool> hasPass = new($"{id}.isActivePass", false, Fate.Account);

    /// <summary>Null where there is none.</summary>
    public Season<TConfig, TProgress>? Value => season.Value is { Config: not null } found ? found with { Progress = progress.Value } : null;

    public bool HasPass => hasPass.Value;

    public void Delete()
    {
        season.Delete();
        progress.Delete();
        hasPass.Delete();
    }
}
