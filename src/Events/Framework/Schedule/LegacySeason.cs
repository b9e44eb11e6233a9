using System.Text.Json.Serialization;
using Trillium.Engine;

namespace Trillium.Events;

/// <summary>A season as earlier versions of the game stored it. Kept until the player leaves the season, because other devices may still use
/// it.</summary>
/// <param name="id">ID of the event.</param>
sealed class LegacySeason<TConfig, TProgress>(string id, JsonSerializerContext jsonContext)
    where TConfig : DefaultEventConfig
    where TProgress : class, new()
{
    readonly Stored<Season<TConfig, TProgress>> season = new($"{id}.season", new("", default, 0, null, null), StorageScope.Account, jsonContext);
    readonly Stored<TProgress> progress = new($"{id}.progress", new(), StorageScope.Account, jsonContext);
    readonly Stored<bool> hasPass = new($"{id}.isActivePass", false, StorageScope.Account);

    /// <summary>The stored season; null if there is none.</summary>
    public Season<TConfig, TProgress>? Value => season.Value is { Config: not null } found ? found with { Progress = progress.Value } : null;

    public bool HasPass => hasPass.Value;

    public void Delete()
    {
        season.Delete();
        progress.Delete();
        hasPass.Delete();
    }
}
