using Trillium.Cloud;
using Trillium.Ports;

namespace Trillium.Tests;

public sealed class TurnTests
{
    /// <summary>A busy machine may take a rest in the midst of what the player asks for, but not each time.</summary>
    [Fact]
    public void Whoever_asks_for_much_or_on_many_lines_lets_the_others_go_first() =>
        Assert.InRange(Enumerable.Range(0, 3).Min(_ => WaitBesideRogue()), 1, 500);

    [Fact]
    public void Whoever_listens_to_much_on_many_lines_makes_no_news_slow()
    {
        using var host = new CloudHost(new SqliteDatabase());
        var marks = new Fields();
        for (var i = 0; i < 10; i++) marks[$"mark{i}"] = true;
        var lines = Enumerable.Range(0, 100).Select(_ => new Device(key => new LocalCloud(host, key)).Named("Eve")).ToList();
        // A busy machine may take a rest in the midst of it, but not each time.
        double Write() => Enumerable.Range(0, 3).Min(round =>
        {
            foreach (var eve in lines) eve.Cloud.Documents.Merge($"User/{eve.Id}", new() { ["round"] = round, ["marks"] = marks }, _ => { });
            var start = TimeProvider.System.GetTimestamp();
            host.Work();
            return TimeProvider.System.GetElapsedTime(start).TotalSeconds;
        });
        var usual = Write();
        var question = marks.Keys.Aggregate(new Query("User"), (query, mark) => query.Where($"marks.{mark}", true));
        foreach (var (number, eve) in lines.Index())
            // What is never there.
            for (var i = 0; i < 30; i++) eve.Cloud.Documents.Listen(question.Where("number", number * 30 + i), _ => { });
        host.Work();
        Assert.InRange(Write(), 0, 10 * usual);
    }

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
