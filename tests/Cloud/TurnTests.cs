using Trillium.Cloud;

namespace Trillium.Tests;

public sealed class TurnTests
{
    /// <summary>A busy machine may take a rest in the midst of what the player asks for, but not each time.</summary>
    [Fact]
    public void Whoever_asks_for_much_or_on_many_lines_lets_the_others_go_first() =>
        Assert.InRange(Enumerable.Range(0, 3).Min(_ => WaitBesideRogue()), 1, 500);

    /// <summary>How many answers have gone out when the player has all of theirs.</summary>
    static int WaitBesideRogue()
    {
        using var host = new CloudHost(new SqliteDatabase());
        List<string> answered = [];
        List<ILine> lines = [];
        void Ask(string who, int times)
        {
            lines.Add(host.Connect(message =>
            {
                if (message.ContainsKey("answer")) answered.Add(who);
            }, address: who));
            for (var i = 0; i < times; i++) lines[^1].Send(new() { ["do"] = "greet", ["number"] = i });
        }
        // The first of all takes long.
        Ask("nobody", 1);
        host.Work();
        for (var i = 0; i < 400; i++) Ask("rogue", 5);
        Ask("player", 4);
        host.Work();
        Assert.Equal(2005, answered.Count);
        return answered.LastIndexOf("player");
    }
}
