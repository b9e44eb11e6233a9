using Trillium.Cloud;
using Trillium.Engine;

namespace Trillium.Tools;

/// <summary>Simulates two players who create a team, join it, chat and send gifts, only with mouse and keyboard. Writes a film strip that shows both
/// windows side by side.</summary>
static class FriendsVerb
{
    const int Columns = 6, Rows = 4;
    const int Neighbours = 60;
    const string Folder = "artifacts/strips";
    const string TeamName = "Roses and Tea";

    public static int Run(string[] args)
    {
        List<string> faults = [];
        using var logSubscription = Log.Capture(faults.Add, LogLevel.Error);
        using var window = new Window("Trillium", 360, 640) { IsFrameRateLimited = false };
        using var strip = new FilmStrip(Columns, Rows);
        using var host = new CloudHost(new SqliteDatabase(), new() { Neighbours = Neighbours, Region = "SE" }, new ManualClock());
        using Friend anna = new("Anna", host, window, strip), bob = new("Bob", host, window, strip);
        try
        {
            Meet(anna, bob);
        }
        catch (InvalidOperationException missing)
        {
            faults.Add(missing.Message);
            anna.AddToStrip();
            bob.AddToStrip();
        }
        Directory.CreateDirectory(Folder);
        strip.Save($"{Folder}/friends.png");
        foreach (var fault in faults) Console.Error.WriteLine(fault);
        Console.WriteLine($"{Folder}/friends.png");
        return faults.Count == 0 ? 0 : 1;
    }

    static void Meet(Friend anna, Friend bob)
    {
        void Show(float seconds = 0)
        {
            // Advance both games together.
            for (; seconds > 0; seconds -= InputSimulator.Frame)
            {
                anna.Wait(InputSimulator.Frame);
                bob.Wait(InputSimulator.Frame);
            }
            anna.AddToStrip();
            bob.AddToStrip();
        }

        foreach (var friend in new[] { anna, bob })
        {
            friend.Press("Team", 1);
            friend.Press("CHOOSE", 0.5f);
            friend.Write(friend.Name);
        }
        bob.Press("panda", 0.3f);
        Show();
        anna.Press("SAVE", 1);
        bob.Press("SAVE", 1);
        anna.Press("CREATE A TEAM", 0.5f);
        anna.Write(TeamName);
        Show();
        anna.Press("CREATE 1,000", 4);
        bob.Press("Name of a team");
        bob.Write("roses");
        bob.Enter(1);
        Show();
        bob.Press("JOIN", 4, row: TeamName);
        Show(1);
        anna.Write("Welcome, Bob!");
        anna.Enter(1);
        bob.Write("Hello! Nice garden");
        Show();
        bob.Enter(1);
        anna.Press("kit/gift", 0.5f);
        Show();
        anna.Press("ASK", 1);
        Show(1);
        // Repeated taps must help only once.
        for (var taps = 0; taps < 10; taps++) bob.Press("HELP|HELPED", 0);
        Show(0.3f);
        Show(1);
        anna.Press("CLAIM", 0.4f);
        Show();
        Show(0.6f);
        anna.Press("Members", 0.5f);
        bob.Press("icons/info", 1);
        Show();
    }
}
