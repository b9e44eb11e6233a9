using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.SpecialWeek;

/// <summary>Downloads an additional feast and keeps it for later starts.</summary>
public sealed class SpecialWeekBundleManager
{
    /// <summary>Location from which the stored feast was downloaded.</summary>
    static readonly Stored<string> storedLocation = new("bundle_save_special_week", "", StorageScope.Device);

    readonly string folder = Game.Current.Get<DataFolder>().GetPath("week");
    Routine? download;

    public static SpecialWeekBundleManager I => Game.Current.Get(() => new SpecialWeekBundleManager());

    /// <summary>The downloaded feast; null if there is none or it is not loaded yet.</summary>
    public SpecialWeekType? AdditionalFeast { get; private set; }

    public bool IsFetching => download is { IsRunning: true };

    string ArchivePath => folder + ".zip";

    /// <param name="location">URL or absolute path of the feast; empty for none.</param>
    public void Fetch(string location)
    {
        if (location.Length > 0) download = Game.Current.Scope.Run(LoadOrDownload(location), "a feast");
    }

    IEnumerator<Wait> LoadOrDownload(string location)
    {
        if (storedLocation.Value == location)
        {
            var loading = Task.Run(() => Read(folder));
            yield return Wait.Until(() => loading.IsCompleted);
            AdditionalFeast = loading.Result;
        }
        // Read a local file again in any case, because its content may have changed.
        if (!Uri.TryCreate(location, UriKind.Absolute, out var address) || (AdditionalFeast is not null && !address.IsFile)) yield break;

        var (isCompleted, error) = (false, default(string));
        Game.Current.Get<IFileDownloader>().Download(address, ArchivePath, downloadError => (isCompleted, error) = (true, downloadError));
        yield return Wait.Until(() => isCompleted);
        if (error is not null)
        {
            Log.Warn("Cannot download the feast: " + error);
            yield break;
        }
        var installation = Task.Run(Install);
        yield return Wait.Until(() => installation.IsCompleted);
        if (installation.Result is not { } installed) yield break;
        (AdditionalFeast, storedLocation.Value) = (installed, location);
    }

    /// <summary>Replaces the stored feast with the downloaded one. Returns null if this fails.</summary>
    SpecialWeekType? Install()
    {
        var newFolder = folder + "~new";
        try
        {
            if (Directory.Exists(newFolder)) Directory.Delete(newFolder, recursive: true);
            SpecialWeekBundle.Unpack(ArchivePath, newFolder);
            SpecialWeekBundle.Read(newFolder);
            if (Directory.Exists(folder)) Directory.Delete(folder, recursive: true);
            Directory.Move(newFolder, folder);
        }
        catch (Exception error)
        {
            Log.Warn("Cannot load the feast: " + error.Message);
            return null;
        }
        finally
        {
            File.Delete(ArchivePath);
        }
        return Read(folder);
    }

    static SpecialWeekType? Read(string folder)
    {
        try
        {
            return SpecialWeekBundle.Read(folder);
        }
        catch (Exception error)
        {
            Log.Warn("Cannot load the feast: " + error.Message);
            return null;
        }
    }
}
