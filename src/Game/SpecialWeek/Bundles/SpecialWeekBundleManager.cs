using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.SpecialWeek;

/// <summary>Downloads additional feasts and keeps them for later starts.</summary>
public sealed class SpecialWeekBundleManager
{
    const string FolderPrefix = "week";

    /// <summary>Location of the feast that an earlier version of the game has stored in the folder "week".</summary>
    static readonly Stored<string> legacyLocation = new("bundle_save_special_week", "", StorageScope.Device);

    readonly DataFolder dataFolder = Game.Current.Get<DataFolder>();
    Routine? download;

    public static SpecialWeekBundleManager I => Game.Current.Get(() => new SpecialWeekBundleManager());

    /// <summary>The loaded feasts by the location from which they were downloaded. Each change creates a new dictionary.</summary>
    public IReadOnlyDictionary<string, SpecialWeekType> Feasts { get; private set; } = new Dictionary<string, SpecialWeekType>();

    public bool IsFetching => download is { IsRunning: true };

    /// <summary>Loads the feasts in both settings if they are stored. Downloads the one in the first setting if necessary.</summary>
    /// <param name="setting">Value of the setting SpecialWeek.</param>
    /// <param name="lastSetting">Value that defined the last feast, which may still be running.</param>
    public void Fetch(string setting, string lastSetting)
    {
        var (location, lastLocation) = (SpecialWeekMasterData.ReadLocation(setting), SpecialWeekMasterData.ReadLocation(lastSetting));
        if (location.Length == 0) (setting, location) = (lastSetting, lastLocation);
        if (location.Length > 0) download = Game.Current.Scope.Run(LoadAndDownload(setting, location, lastLocation), "a feast");
    }

    IEnumerator<Wait> LoadAndDownload(string setting, string location, string lastLocation)
    {
        foreach (var storedLocation in new[] { lastLocation, location }.Distinct())
        {
            var storedFolder = GetFolder(storedLocation);
            if (storedLocation.Length == 0 || !Directory.Exists(storedFolder)) continue;
            var loading = Task.Run(() => Try(() => SpecialWeekBundle.Read(storedFolder)));
            yield return Wait.Until(() => loading.IsCompleted);
            if (loading.Result is { } stored) Add(storedLocation, stored);
        }
        if (!Uri.TryCreate(location, UriKind.Absolute, out var address))
        {
            FirebaseRemoteConfigMgr.WarnIgnored("SpecialWeek", $"its file must be an https address or an absolute path, not \"{location}\"");
            yield break;
        }
        // Read a local file again in any case, because its content may have changed.
        if (Feasts.ContainsKey(location) && !address.IsFile) yield break;

        var folder = GetFolder(location);
        var (archivePath, newFolder) = (folder + ".zip", folder + "~new");
        var (isCompleted, error) = (false, default(string));
        Game.Current.Get<IFileDownloader>().Download(address, archivePath, downloadError => (isCompleted, error) = (true, downloadError));
        yield return Wait.Until(() => isCompleted);
        if (error is not null)
        {
            Log.Warn($"Cannot download the feast {location}: {error}");
            yield break;
        }
        var unpacking = Task.Run(() => Try(() => Unpack(archivePath, newFolder)));
        yield return Wait.Until(() => unpacking.IsCompleted);
        // Keep the stored feast if the new one does not match the setting.
        if (unpacking.Result is not { } newFeast || SpecialWeekMasterData.Read(setting, _ => newFeast) is null) yield break;
        string[] usedFolders = [newFolder, .. Feasts.Keys.Where(each => each != location).Select(GetFolder)];
        var installation = Task.Run(() => Try(() => Install(newFolder, folder, usedFolders)));
        yield return Wait.Until(() => installation.IsCompleted);
        if (installation.Result is { } installed) Add(location, installed);
    }

    void Add(string location, SpecialWeekType feast) => Feasts = new Dictionary<string, SpecialWeekType>(Feasts) { [location] = feast };

    string GetFolder(string location) => dataFolder.GetPath(location == legacyLocation.Value ? FolderPrefix
        : $"{FolderPrefix}-{Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(location)))[..8]}");

    /// <summary>Unpacks and reads a downloaded feast, and deletes the archive.</summary>
    static SpecialWeekType Unpack(string archivePath, string folder)
    {
        try
        {
            if (Directory.Exists(folder)) Directory.Delete(folder, recursive: true);
            SpecialWeekBundle.Unpack(archivePath, folder);
            return SpecialWeekBundle.Read(folder);
        }
        finally
        {
            File.Delete(archivePath);
        }
    }

    /// <summary>Moves an unpacked feast to its folder, and deletes the folders of feasts that are no longer used.</summary>
    SpecialWeekType Install(string newFolder, string folder, string[] usedFolders)
    {
        foreach (var unused in Directory.GetDirectories(dataFolder.Path, FolderPrefix + "*").Except(usedFolders))
            Directory.Delete(unused, recursive: true);
        Directory.Move(newFolder, folder);
        return SpecialWeekBundle.Read(folder);
    }

    /// <summary>Returns null if the feast cannot be read or stored.</summary>
    static SpecialWeekType? Try(Func<SpecialWeekType> action)
    {
        try
        {
            return action();
        }
        catch (Exception error)
        {
            Log.Warn($"Cannot load the feast: {(error is JsonException ? "week.json, " : "")}{ConfigLoader.DescribeError(error)}");
            return null;
        }
    }
}
