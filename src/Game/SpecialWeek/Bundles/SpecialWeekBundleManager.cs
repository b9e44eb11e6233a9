using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.SpecialWeek;

/// <summary>Brings a feast that did not come with the game, from where the settings say: an address on the web, or a file. It is kept for later
/// runs. Whatever is wrong with it, the game's own feasts go on.</summary>
public sealed class SpecialWeekBundleManager
{
    /// <summary>From where the kept one came.</summary>
    static readonly Stored<string> source = new("bundle_save_special_week", "", Fate.Device);

    readonly string folder = Game.Current.Get<DataFolder>().File("week");
    Routine? fetching;

    public static SpecialWeekBundleManager I => Game.Current.Get(() => new SpecialWeekBundleManager());

    /// <summary>The feast that came; null for none.</summary>
    public SpecialWeekType? Arrived { get; private set; }

    public bool IsDownloading => fetching is { IsRunning: true };

    string Archive => folder + ".zip";

    /// <summary>The settings were fetched.</summary>
    /// <param name="location">Where the feast lies; empty for none.</param>
    public void Fetch(string location)
    {
        if (location.Length > 0) fetching = Game.Current.Scope.Run(Renew(location), "a feast");
    }

    IEnumerator<Wait> Renew(string location)
    {
        if (source.Value == location)
        {
            var kept = Task.Run(() => Read(folder));
            yield return Wait.Until(() => kept.IsCompleted);
            Arrived = kept.Result;
        }
        // On this computer a file may have been written anew under its name.
        if (!Uri.TryCreate(location, UriKind.Absolute, out var address) || (Arrived is not null && !address.IsFile)) yield break;

        var (isAnswered, fault) = (false, default(string));
        Game.Current.Get<IFileStorage>().Download(address, Archive, told => (isAnswered, fault) = (true, told));
        yield return Wait.Until(() => isAnswered);
        if (fault is not null)
        {
            Log.Warn("A feast did not come: " + fault);
            yield break;
        }
        var taking = Task.Run(Take);
        yield return Wait.Until(() => taking.IsCompleted);
        if (taking.Result is not { } arrived) yield break;
        (Arrived, source.Value) = (arrived, location);
    }

    /// <summary>Unpacks what came beside what is kept, and puts it in its place if nothing is wrong with it.</summary>
    SpecialWeekType? Take()
    {
        var fresh = folder + "~new";
        try
        {
            if (Directory.Exists(fresh)) Directory.Delete(fresh, recursive: true);
            SpecialWeekBundle.Unpack(Archive, fresh);
            SpecialWeekBundle.Read(fresh);
            if (Directory.Exists(folder)) Directory.Delete(folder, recursive: true);
            Directory.Move(fresh, folder);
        }
        catch (Exception error)
        {
            Log.Warn("A feast is left out: " + error.Message);
            return null;
        }
        finally
        {
            File.Delete(Archive);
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
            Log.Warn("A feast is left out: " + error.Message);
            return null;
        }
    }
}
