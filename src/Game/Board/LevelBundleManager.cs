using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Levels;
using Trillium.Ports;

namespace Trillium.Board;

/// <summary>Downloads a newer collection of levels named in the settings, validates it, and stores it.</summary>
public sealed class LevelBundleManager(LevelDatabase database)
{
    /// <summary>File name of a download until it is validated, without the extension.</summary>
    const string UnvalidatedName = "+new";

    /// <summary>File name of the stored level collection; empty if there is none.</summary>
    static readonly Stored<string> storedName = new("CacheCollectionMain", "", StorageScope.Device);

    readonly string folder = Game.Current.Get<DataFolder>().GetPath("levels");
    Routine? update;

    /// <summary>The newer levels, or null while the built-in ones are used.</summary>
    public LevelDataConverter? RemoteLevels { get; private set; }

    /// <summary>Whether an update is still running, or waiting for the end of the current level.</summary>
    public bool IsUpdating => update is { IsRunning: true };

    /// <summary>Starts an update if the settings name a collection.</summary>
    public void DownloadFileLevel()
    {
        if (FirebaseRemoteConfigMgr.LevelCollection is { Length: > 0 } url) update = Game.Current.Scope.Run(Update(url), "newer levels");
    }

    IEnumerator<Wait> Update(string url)
    {
        var readTask = Read(storedName.Value);
        yield return Wait.Until(() => readTask.IsCompleted);
        RemoteLevels = readTask.Result;

        if (!Uri.TryCreate(url, UriKind.Absolute, out var address) || GetFileName(address) is not { } fileName)
        {
            Log.Error($"[Converter] Invalid level url: {url.Split('?')[0]}. LevelCollection must be an https address or an absolute path of a .datgz file.");
            yield break;
        }
        // Read local files again: they may have changed without getting a new name.
        if (RemoteLevels is not null && storedName.Value == fileName && !address.IsFile) yield break;

        var downloadName = UnvalidatedName + Path.GetExtension(fileName);
        var (isDone, error) = (false, default(string));
        Game.Current.Get<IFileDownloader>().Download(address, GetPath(downloadName), downloadError => (isDone, error) = (true, downloadError));
        yield return Wait.Until(() => isDone);
        if (error is not null)
        {
            Log.Warn($"[Converter] Download failed: {error.TrimEnd('.')}. The address is in the setting LevelCollection.");
            yield break;
        }
        readTask = Read(downloadName);
        yield return Wait.Until(() => readTask.IsCompleted);
        if (readTask.Result is not { } newerLevels)
        {
            File.Delete(GetPath(downloadName));
            yield break;
        }
        Store(downloadName, fileName);

        // Wait for the end of the current level: it must not change if the player restarts it.
        var levelIndex = GameData.GetCurrentLevel();
        yield return Wait.Until(() => !Gameplay.I.IsInGamePlay || GameData.GetCurrentLevel() != levelIndex);
        RemoteLevels = newerLevels;
    }

    /// <summary>Returns the file name for a collection, escaped so that it contains no path; null for an invalid extension.</summary>
    static string? GetFileName(Uri address)
    {
        var fileName = Uri.EscapeDataString(Uri.UnescapeDataString(address.Segments[^1]));
        return Path.GetExtension(fileName) is ".dat" or ".datgz" ? fileName : null;
    }

    /// <summary>Reads and validates a stored collection. Returns null if it is missing or invalid.</summary>
    Task<LevelDataConverter?> Read(string fileName) => !File.Exists(GetPath(fileName)) ? Task.FromResult<LevelDataConverter?>(null) : Task.Run(() =>
    {
        var levels = new LevelDataConverter(GetPath(fileName), new(Log.Info, Log.Error));
        if (levels.FindError(database.DefaultLevel.TotalLevelCount) is not { } error) return levels;
        Log.Warn("[Converter] The downloaded levels are invalid: " + error);
        return null;
    });

    void Store(string downloadName, string fileName)
    {
        File.Move(GetPath(downloadName), GetPath(fileName), overwrite: true);
        if (storedName.Value.Length > 0 && storedName.Value != fileName) File.Delete(GetPath(storedName.Value));
        storedName.Value = fileName;
        Log.Info("[Converter] download level succeed, savePath: " + GetPath(fileName));
    }

    string GetPath(string fileName) => Path.Combine(folder, Path.GetFileName(fileName));
}
