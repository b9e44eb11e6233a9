using Trillium.Cloud;

namespace Trillium.Tests;

public sealed class TurnTests
{
    [Fact]
    public void Whoever_asks_for_much_or_on_many_lines_lets_the_others_go_first()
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
        Assert.InRange(answered.LastIndexOf("player"), 1, 500);
    }
}
