using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Levels;
using Trillium.Ports;

namespace Trillium.Board;

/// <summary>Downloads a newer level collection from the URL or file in the settings, validates it, and stores it for later runs. If anything fails,
/// the current levels stay in use.</summary>
public sealed class LevelBundleManager(LevelDatabase database)
{
    /// <summary>Name of a download until it is validated. Validated files never get this name.</summary>
    const string UnvalidatedName = "+new";

    /// <summary>Name of the stored file.</summary>
    static readonly Stored<string> storedName = new("CacheCollectionMain", "", StorageScope.Device);

    readonly string folder = Game.Current.Get<DataFolder>().File("levels");
    Routine? update;

    /// <summary>The newer levels, or null while the built-in ones are used.</summary>
    public LevelDataConverter? RemoteLevel { get; private set; }

    /// <summary>Whether an update is still running.</summary>
    public bool IsDownloading => update is { IsRunning: true };

    /// <summary>Starts an update. Called when the settings were fetched.</summary>
    public void DownloadFileLevel()
    {
        if (FirebaseRemoteConfigMgr.LevelCollection is { Length: > 0 } location) update = Game.Current.Scope.Run(Update(location), "newer levels");
    }

    IEnumerator<Wait> Update(string location)
    {
        var reading = Read(storedName.Value);
        yield return Wait.Until(() => reading.IsCompleted);
        RemoteLevel = reading.Result;

        if (!Uri.TryCreate(location, UriKind.Absolute, out var address) || GetFileName(address) is not { } name)
        {
            Log.Error("[Converter] Invalid level url: " + location.Split('?')[0]);
            yield break;
        }
        // Read local files again: they may have changed without getting a new name.
        if (RemoteLevel is not null && storedName.Value == name && !address.IsFile) yield break;

        var download = UnvalidatedName + Path.GetExtension(name);
        var (isDone, error) = (false, default(string));
        Game.Current.Get<IFileStorage>().Download(address, GetPath(download), result => (isDone, error) = (true, result));
        yield return Wait.Until(() => isDone);
        if (error is not null)
        {
            Log.Warn("[Converter] Download failed: " + error);
            yield break;
        }
        reading = Read(download);
        yield return Wait.Until(() => reading.IsCompleted);
        if (reading.Result is not { } newer)
        {
            File.Delete(GetPath(download));
            yield break;
        }
        Store(download, name);

        // Wait for the end of the current level: it must not change if the player restarts it.
        var level = GameData.GetCurrentLevel();
        yield return Wait.Until(() => !Gameplay.I.IsInGamePlay || GameData.GetCurrentLevel() != level);
        RemoteLevel = newer;
    }

    /// <summary>Returns the name under which to store a collection, escaped so that it cannot contain a path. Null for other types of
    /// files.</summary>
    static string? GetFileName(Uri address)
    {
        var name = Uri.EscapeDataString(Uri.UnescapeDataString(address.Segments[^1]));
        return Path.GetExtension(name) is ".dat" or ".datgz" ? name : null;
    }

    /// <summary>Reads and validates a stored collection. Returns null if it is missing or invalid.</summary>
    Task<LevelDataConverter?> Read(string name) => !File.Exists(GetPath(name)) ? Task.FromResult<LevelDataConverter?>(null) : Task.Run(() =>
    {
        var levels = new LevelDataConverter(GetPath(name), new(Log.Info, Log.Error));
        if (levels.FindError(database.DefaultLevel.TotalLevelCount) is not { } error) return levels;
        Log.Warn("[Converter] The downloaded levels are invalid: " + error);
        return null;
    });

    /// <summary>Replaces the stored collection.</summary>
    void Store(string download, string name)
    {
        File.Move(GetPath(download), GetPath(name), overwrite: true);
        if (storedName.Value.Length > 0 && storedName.Value != name) File.Delete(GetPath(storedName.Value));
        storedName.Value = name;
        Log.Info("[Converter] download level succeed, savePath: " + GetPath(name));
    }

    string GetPath(string name) => Path.Combine(folder, Path.GetFileName(name));
}
