using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Levels;
using Trillium.Ports;

namespace Trillium.Board;

/// <summary>Brings newer levels than those that came with the game, from where the settings say: an address on the web, or a file. They are
/// checked whole and kept for later runs. Whatever is wrong with them, the levels that serve go on serving.</summary>
public sealed class LevelBundleManager(LevelDatabase database)
{
    /// <summary>Where they lie until they are checked. No file is kept under such a name.</summary>
    const string Unchecked = "+new";

    /// <summary>The name of the kept file.</summary>
    static readonly Stored<string> kept = new("CacheCollectionMain", "", Fate.Device);

    readonly string folder = Game.Current.Get<DataFolder>().File("levels");
    Routine? renewal;

    /// <summary>The newer levels; null while those of the game serve.</summary>
    public LevelDataConverter? RemoteLevel { get; private set; }

    /// <summary>It is not decided yet which levels will serve.</summary>
    public bool IsDownloading => renewal is { IsRunning: true };

    /// <summary>The settings were fetched.</summary>
    public void DownloadFileLevel()
    {
        if (FirebaseRemoteConfigMgr.LevelCollection is { Length: > 0 } location) renewal = Game.Current.Scope.Run(Renew(location), "newer levels");
    }

    IEnumerator<Wait> Renew(string location)
    {
        var reading = Read(kept.Value);
        yield return Wait.Until(() => reading.IsCompleted);
        RemoteLevel = reading.Result;

        if (!Uri.TryCreate(location, UriKind.Absolute, out var address) || NameOf(address) is not { } name)
        {
            Log.Error("[Converter] Invalid level url: " + location.Split('?')[0]);
            yield break;
        }
        // On this computer a file may have been written anew under its name.
        if (RemoteLevel is not null && kept.Value == name && !address.IsFile) yield break;

        var fresh = Unchecked + Path.GetExtension(name);
        var (isAnswered, fault) = (false, default(string));
        Game.Current.Get<IFileStorage>().Download(address, PathOf(fresh), told => (isAnswered, fault) = (true, told));
        yield return Wait.Until(() => isAnswered);
        if (fault is not null)
        {
            Log.Warn("[Converter] Download failed: " + fault);
            yield break;
        }
        reading = Read(fresh);
        yield return Wait.Until(() => reading.IsCompleted);
        if (reading.Result is not { } newer)
        {
            File.Delete(PathOf(fresh));
            yield break;
        }
        Keep(fresh, name);

        // A level that is being played stays as it is, also when it is begun anew.
        var level = GameData.GetCurrentLevel();
        yield return Wait.Until(() => !Gameplay.I.IsInGamePlay || GameData.GetCurrentLevel() != level);
        RemoteLevel = newer;
    }

    /// <summary>The last word of an address, under which the file is kept: whatever could be more than a name is escaped. Null for what is no
    /// collection.</summary>
    static string? NameOf(Uri address)
    {
        var name = Uri.EscapeDataString(Uri.UnescapeDataString(address.Segments[^1]));
        return Path.GetExtension(name) is ".dat" or ".datgz" ? name : null;
    }

    /// <summary>Reads all levels of a file beside the game. Null when there is no such file, or anything is wrong with it.</summary>
    Task<LevelDataConverter?> Read(string name) => !File.Exists(PathOf(name)) ? Task.FromResult<LevelDataConverter?>(null) : Task.Run(() =>
    {
        var levels = new LevelDataConverter(PathOf(name), new(Log.Info, Log.Error));
        if (levels.FindFault(database.DefaultLevel.TotalLevelCount) is not { } fault) return levels;
        Log.Warn("[Converter] Newer levels are left out: " + fault);
        return null;
    });

    /// <summary>Puts it in the place of the one kept before.</summary>
    void Keep(string fresh, string name)
    {
        File.Move(PathOf(fresh), PathOf(name), overwrite: true);
        if (kept.Value.Length > 0 && kept.Value != name) File.Delete(PathOf(kept.Value));
        kept.Value = name;
        Log.Info("[Converter] download level succeed, savePath: " + PathOf(name));
    }

    string PathOf(string name) => Path.Combine(folder, Path.GetFileName(name));
}
