using Trillium.Cloud;

namespace Trillium.Tests;

public class DocumentTests : CloudTest
{
    [Fact]
    public void What_is_merged_leaves_the_rest_and_keeps_its_kind()
    {
        var anna = Open().Named("Anna");
        var path = $"UserJourneys/{anna.Id}";
        var date = new Stamp(1_800_000_000, 123_456_000);
        anna.Merge(path, new()
        {
            ["level"] = 21, ["share"] = 2.0, ["text"] = "@now, or \"@@\"?", ["flag"] = true, ["when"] = date,
            ["list"] = new List<object?> { 1, "two" },
            ["map"] = new Fields { ["a"] = 1, ["b"] = new Fields { ["c"] = "old" } },
        });
        anna.Merge(path, new()
        {
            ["map"] = new Fields { ["b"] = new Fields { ["c"] = Marker.Delete, ["d"] = Marker.Now }, ["e"] = null },
            ["list"] = new List<object?> { 3 }, ["flag"] = Marker.Delete,
        });
        var fields = anna.Read(path).Fields;
        Assert.Equal([21L, 2.0, "@now, or \"@@\"?", date], new[] { fields["level"], fields["share"], fields["text"], fields["when"] });
        Assert.Equal([3L], fields.List("list"));
        Assert.False(fields.ContainsKey("flag"));
        Assert.Equal(["a", "b", "e"], fields.Map("map")!.Keys);
        Assert.Equal(["d"], fields.Map("map")!.Map("b")!.Keys);
        Assert.InRange(fields.Find("map.b.d") is Stamp now ? now.Date : default, DateTimeOffset.UtcNow.AddMinutes(-1),
            DateTimeOffset.UtcNow.AddMinutes(1));
    }

    [Fact]
    public void A_query_answers_by_what_documents_hold()
    {
        var people = new (string Name, Fields Fields)[]
        {
            ("Anna", new() { ["level"] = 30, ["at"] = new Fields { ["home"] = "b" }, ["flag"] = true }),
            ("Bo", new() { ["level"] = 5, ["at"] = new Fields { ["home"] = "a" } }),
            ("Cia", new() { ["level"] = 30.5, ["at"] = new Fields { ["home"] = "c" }, ["flag"] = false }),
            ("Dag", new() { ["level"] = "30" }),
            ("Eva", new() { ["level"] = 30, ["flag"] = 1 }),
        };
        var ids = new Dictionary<string, string>();
        Device last = null!;
        foreach (var (name, fields) in people)
        {
            last = Open().Named(name);
            ids[last.Id] = name;
            last.Merge($"User/{last.Id}", fields);
        }
        string Names(Query query) => string.Join(' ', last.Find(query).Select(id => ids[id]));
        string Sorted(Query query) => string.Join(' ', last.Find(query).Select(id => ids[id]).Order());
        var all = new Query("User");
        Assert.Equal("Anna Bo Cia Dag Eva", Sorted(all));
        Assert.Equal("Anna Eva", Sorted(all.Where("level", 30)));
        Assert.Equal("Bo Cia Dag", Sorted(all.Where("level", Comparison.NotEqual, 30)));
        Assert.Equal("Anna Cia Eva", Sorted(all.Where("level", Comparison.Greater, 5)));
        Assert.Equal("Dag", Names(all.Where("level", Comparison.GreaterOrEqual, "3")));
        Assert.Equal("Anna", Names(all.Where("flag", true)));
        Assert.Equal("Bo Anna Cia", Names(all.OrderBy("at.home")));
        Assert.Equal("Anna Cia", Names(all.Where("at.home", Comparison.Greater, "a")));

        // Page by page, with two in the same place.
        var levels = all.Where("level", Comparison.Greater, 0).OrderBy("level", isDescending: true) with { Limit = 2 };
        var pages = new List<string>();
        for (Document? end = null; ;)
        {
            var page = last.Get<IReadOnlyList<Document>>(answer => last.Cloud.Documents.Find(levels with { After = end }, answer));
            if (page.Count == 0) break;
            pages.AddRange(page.Select(document => ids[document.Id]));
            end = page[^1];
        }
        Assert.Equal(["Cia", .. people.Where(person => person.Name is "Anna" or "Eva").Select(person => person.Name)
            .OrderBy(name => ids.First(id => id.Value == name).Key, StringComparer.Ordinal), "Bo"], pages);
    }

    [Fact]
    public void Who_listens_hears_each_change_and_nothing_else()
    {
        var anna = Open().Named("Anna");
        var bo = Open().Named("Bo");
        var heard = new List<string>();
        var query = new Query("User").Where("level", Comparison.Greater, 10).OrderBy("level", isDescending: true) with { Limit = 2 };
        var listening = anna.Cloud.Documents.Listen(query, people =>
            heard.Add(string.Join(' ', people.Select(person => $"{person.Fields.Text("displayName")}{person.Fields.Whole("level")}"))));
        anna.Until(() => heard.Count == 1);
        var cia = Open().Named("Cia");
        void Reach(Device who, long level) => who.Merge($"User/{who.Id}", new() { ["level"] = level });
        foreach (var (who, level, best) in new[] { (bo, 11, "Bo11"), (bo, 9, ""), (bo, 8, ""), (anna, 12, "Anna12"), (bo, 13, "Bo13 Anna12"),
            (anna, 14, "Anna14 Bo13"), (cia, 20, "Cia20 Anna14") })
        {
            Reach(who, level);
            anna.Until(() => heard[^1] == best);
        }
        cia.Call("deleteAccount");
        anna.Until(() => heard[^1] == "Anna14 Bo13");
        Assert.Equal(["", "Bo11", "", "Anna12", "Bo13 Anna12", "Anna14 Bo13", "Cia20 Anna14", "Anna14 Bo13"], heard);
        listening.Dispose();
        Reach(bo, 21);
        anna.Read("User/nobody");
        Assert.Equal(8, heard.Count);
    }

    [Fact]
    public void Who_has_stopped_listening_hears_nothing_more()
    {
        var anna = Open().Named("Anna");
        var query = new Query("User").Where("level", Comparison.Greater, 10);
        var (isOver, heard) = (false, 0);
        IDisposable other = null!;
        anna.Cloud.Documents.Listen(query, people =>
        {
            if (people.Count == 0) return;
            other.Dispose();
            isOver = true;
        });
        other = anna.Cloud.Documents.Listen(query, _ => heard++);
        anna.Until(() => heard == 1);
        anna.Merge($"User/{anna.Id}", new() { ["level"] = 11 });
        anna.Until(() => isOver);
        anna.Read("User/nobody");
        Assert.Equal(1, heard);
    }

    [Fact]
    public void Who_asks_for_nonsense_keeps_nobody_from_listening()
    {
        var anna = Open().Named("Anna");
        var (heard, query) = (0, new Query("User").OrderBy("level"));
        foreach (var nonsense in new object[] { new List<object?>(), "\0" })
        {
            anna.Cloud.Documents.Listen(query with { After = new(new("User", "x"), new() { ["level"] = nonsense }) }, _ => { });
            anna.Cloud.Documents.Listen(query.Where("level", nonsense), _ => { });
        }
        anna.Cloud.Documents.Listen(query, _ => heard++);
        anna.Until(() => heard == 1);
    }

    [Fact]
    public void What_was_asked_last_is_still_done()
    {
        var anna = Open().Named("Anna");
        var again = Open(anna.Key);
        again.SignIn(anna.Id);
        again.Cloud.Documents.Merge($"User/{anna.Id}", new() { ["level"] = 11 }, _ => { });
        again.Dispose();
        anna.Until(() => anna.Read($"User/{anna.Id}").Fields.Whole("level") == 11);
    }

    [Fact]
    public void Of_two_who_change_by_what_they_read_none_is_lost()
    {
        var anna = Open().Named("Anna");
        var again = Open(anna.Key);
        again.SignIn(anna.Id);
        var path = $"UserJourneys/{anna.Id}";
        var done = 0;
        for (var i = 0; i < 10; i++)
            foreach (var device in new[] { anna, again })
                device.Cloud.Documents.Transact(path, journey =>
                    new() { ["steps"] = journey.Fields.Whole("steps") + 1 }, answer => done += answer.Succeeded ? 1 : 0);
        for (var i = 0; i < 1000 && done < 20; i++)
        {
            anna.Until(() => true);
            anna.Read(path);
            again.Read(path);
        }
        Assert.Equal((20, 20L), (done, anna.Read(path).Fields.Whole("steps")));
    }
}
