using Trillium.Cloud;
using Trillium.Engine;

namespace Trillium.Tools;

/// <summary>Simulates two players in a team, and writes a film strip that shows both games side by side.</summary>
static class FriendsVerb
{
    const int Columns = 6, Rows = 4;
    const int NeighbourCount = 60;
    const string Folder = "artifacts/strips";
    const string TeamName = "Roses and Tea";

    public static int Run(string[] args)
    {
        List<string> faults = [];
        using var logSubscription = Log.Capture(faults.Add, LogLevel.Error);
        using var window = new Window("Trillium", 360, 640) { IsFrameRateLimited = false };
        using var filmStrip = new FilmStrip(Columns, Rows);
        using var host = new CloudHost(new SqliteDatabase(), new() { MaxNeighbours = NeighbourCount, Region = "SE" }, new ManualClock());
        using Friend anna = new("Anna", host, window, filmStrip), bob = new("Bob", host, window, filmStrip);
        try
        {
            Meet(anna, bob);
        }
        catch (InvalidOperationException error)
        {
            faults.Add(error.Message);
            anna.AddToStrip();
            bob.AddToStrip();
        }
        Directory.CreateDirectory(Folder);
        filmStrip.Save($"{Folder}/friends.png");
        foreach (var fault in faults) Console.Error.WriteLine(fault);
        Console.WriteLine($"{Folder}/friends.png");
        return faults.Count == 0 ? 0 : 1;
    }

    static void Meet(Friend anna, Friend bob)
    {
        void AddPictures(float delaySeconds = 0)
        {
            // Advance both games together.
            for (; delaySeconds > 0; delaySeconds -= InputSimulator.FrameSeconds)
            {
                anna.Wait(InputSimulator.FrameSeconds);
                bob.Wait(InputSimulator.FrameSeconds);
            }
            anna.AddToStrip();
            bob.AddToStrip();
        }

        foreach (var friend in new[] { anna, bob })
        {
            friend.Press("Team", 1);
            friend.Press("CHOOSE", 0.5f);
            friend.TypeText(friend.Name);
        }
        bob.Press("panda", 0.3f);
        AddPictures();
        anna.Press("SAVE", 1);
        bob.Press("SAVE", 1);
        // The button that creates the team is in the same place, and a double click does not press it.
        anna.Press("CREATE A TEAM", 1);
        anna.TypeText(TeamName);
        AddPictures();
        anna.Press("CREATE 1,000", 4);
        bob.Press("Name of a team");
        bob.TypeText("roses");
        bob.PressEnter(1);
        AddPictures();
        bob.Press("JOIN", 4, row: TeamName);
        AddPictures(1);
        anna.TypeText("Welcome, Bob!");
        anna.PressEnter(1);
        bob.TypeText("Hello! Nice garden");
        AddPictures();
        bob.PressEnter(1);
        anna.Press("kit/gift", 0.5f);
        AddPictures();
        anna.Press("ASK", 1);
        AddPictures(1);
        // Repeated taps must send only one gift.
        for (var taps = 0; taps < 10; taps++) bob.Press("HELP|HELPED", 0);
        AddPictures(0.3f);
        AddPictures(1);
        anna.Press("CLAIM", 0.4f);
        AddPictures();
        AddPictures(0.6f);
        anna.Press("Members", 0.5f);
        bob.Press("icons/info", 1);
        AddPictures();
    }
}
