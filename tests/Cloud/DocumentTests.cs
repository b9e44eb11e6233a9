using Trillium.Cloud;

namespace Trillium.Tests;

public class DocumentTests : CloudTest
{
    [Fact]
    public void Merge_keeps_other_fields_and_value_types()
    {
        var anna = Open().SignInAs("Anna");
        var path = $"UserJourneys/{anna.Id}";
        var date = new Timestamp(1_800_000_000, 123_456_000);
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
        Assert.Equal([3L], fields.GetList("list"));
        Assert.False(fields.ContainsKey("flag"));
        Assert.Equal(["a", "b", "e"], fields.GetFields("map")!.Keys);
        Assert.Equal(["d"], fields.GetFields("map")!.GetFields("b")!.Keys);
        Assert.InRange(fields.Find("map.b.d") is Timestamp now ? now.Time : default, DateTimeOffset.UtcNow.AddMinutes(-1),
            DateTimeOffset.UtcNow.AddMinutes(1));
    }

    [Fact]
    public void Queries_filter_sort_and_page()
    {
        var people = new (string Name, Fields Fields)[]
        {
            ("Anna", new() { ["level"] = 30, ["at"] = new Fields { ["home"] = "b" }, ["flag"] = true }),
            ("Bo", new() { ["level"] = 5, ["at"] = new Fields { ["home"] = "a" } }),
            ("Cia", new() { ["level"] = 30.5, ["at"] = new Fields { ["home"] = "c" }, ["flag"] = false }),
            ("Dag", new() { ["level"] = "30" }),
            ("Eva", new() { ["level"] = 30, ["flag"] = 1 }),
        };
        var namesById = new Dictionary<string, string>();
        Device device = null!;
        foreach (var (name, fields) in people)
        {
            device = Open().SignInAs(name);
            namesById[device.Id] = name;
            device.Merge($"User/{device.Id}", fields);
        }
        string FindNames(Query query) => string.Join(' ', device.FindIds(query).Select(id => namesById[id]));
        string FindNamesSorted(Query query) => string.Join(' ', device.FindIds(query).Select(id => namesById[id]).Order());
        var allUsers = new Query("User");
        Assert.Equal("Anna Bo Cia Dag Eva", FindNamesSorted(allUsers));
        Assert.Equal("Anna Eva", FindNamesSorted(allUsers.Where("level", 30)));
        Assert.Equal("Bo Cia Dag", FindNamesSorted(allUsers.Where("level", Comparison.NotEqual, 30)));
        Assert.Equal("Anna Cia Eva", FindNamesSorted(allUsers.Where("level", Comparison.Greater, 5)));
        Assert.Equal("Dag", FindNames(allUsers.Where("level", Comparison.GreaterOrEqual, "3")));
        Assert.Equal("Anna", FindNames(allUsers.Where("flag", true)));
        Assert.Equal("Bo Anna Cia", FindNames(allUsers.OrderBy("at.home")));
        Assert.Equal("Anna Cia", FindNames(allUsers.Where("at.home", Comparison.Greater, "a")));

        // Read the result page by page. Two users with the same level are on different pages: none may be missing or repeated.
        var pagedQuery = allUsers.Where("level", Comparison.Greater, 0).OrderBy("level", isDescending: true) with { Limit = 2 };
        var foundNames = new List<string>();
        for (Document? previous = null; ;)
        {
            var page = device.Await<IReadOnlyList<Document>>(callback => device.Cloud.Documents.Find(pagedQuery with { After = previous }, callback));
            if (page.Count == 0) break;
            foundNames.AddRange(page.Select(document => namesById[document.Id]));
            previous = page[^1];
        }
        Assert.Equal(["Cia", .. people.Where(person => person.Name is "Anna" or "Eva").Select(person => person.Name)
            .OrderBy(name => namesById.First(entry => entry.Value == name).Key, StringComparer.Ordinal), "Bo"], foundNames);
    }

    [Fact]
    public void Subscription_reports_changes_of_its_result()
    {
        var anna = Open().SignInAs("Anna");
        var bo = Open().SignInAs("Bo");
        var results = new List<string>();
        var query = new Query("User").Where("level", Comparison.Greater, 10).OrderBy("level", isDescending: true) with { Limit = 2 };
        var subscription = anna.Cloud.Documents.Subscribe(query, people =>
            results.Add(string.Join(' ', people.Select(person => $"{person.Fields.GetString("displayName")}{person.Fields.GetLong("level")}"))));
        anna.WaitUntil(() => results.Count == 1);
        var cia = Open().SignInAs("Cia");
        void SetLevel(Device player, long level) => player.Merge($"User/{player.Id}", new() { ["level"] = level });
        foreach (var (player, level, newResult) in new[] { (bo, 11, "Bo11"), (bo, 9, ""), (bo, 8, ""), (anna, 12, "Anna12"), (bo, 13, "Bo13 Anna12"),
            (anna, 14, "Anna14 Bo13"), (cia, 20, "Cia20 Anna14") })
        {
            SetLevel(player, level);
            anna.WaitUntil(() => results[^1] == newResult);
        }
        cia.Call("deleteAccount");
        anna.WaitUntil(() => results[^1] == "Anna14 Bo13");
        Assert.Equal(["", "Bo11", "", "Anna12", "Bo13 Anna12", "Anna14 Bo13", "Cia20 Anna14", "Anna14 Bo13"], results);
        subscription.Dispose();
        SetLevel(bo, 21);
        anna.Read("User/nobody");
        Assert.Equal(8, results.Count);
    }

    [Fact]
    public void Subscription_disposed_while_another_is_notified_reports_nothing()
    {
        var anna = Open().SignInAs("Anna");
        var query = new Query("User").Where("level", Comparison.Greater, 10);
        var (isDisposed, resultCount) = (false, 0);
        IDisposable otherSubscription = null!;
        anna.Cloud.Documents.Subscribe(query, people =>
        {
            if (people.Count == 0) return;
            otherSubscription.Dispose();
            isDisposed = true;
        });
        otherSubscription = anna.Cloud.Documents.Subscribe(query, _ => resultCount++);
        anna.WaitUntil(() => resultCount == 1);
        anna.Merge($"User/{anna.Id}", new() { ["level"] = 11 });
        anna.WaitUntil(() => isDisposed);
        anna.Read("User/nobody");
        Assert.Equal(1, resultCount);
    }

    [Fact]
    public void Subscriptions_with_invalid_queries_do_not_block_others()
    {
        var anna = Open().SignInAs("Anna");
        var (resultCount, query) = (0, new Query("User").OrderBy("level"));
        foreach (var invalidValue in new object[] { new List<object?>(), "\0" })
        {
            anna.Cloud.Documents.Subscribe(query with { After = new(new("User", "x"), new() { ["level"] = invalidValue }) }, _ => { });
            anna.Cloud.Documents.Subscribe(query.Where("level", invalidValue), _ => { });
        }
        anna.Cloud.Documents.Subscribe(query, _ => resultCount++);
        anna.WaitUntil(() => resultCount == 1);
    }

    [Fact]
    public void Last_request_before_closing_is_executed()
    {
        var anna = Open().SignInAs("Anna");
        var secondClient = Open(anna.Key);
        secondClient.SignIn(anna.Id);
        secondClient.Cloud.Documents.Merge($"User/{anna.Id}", new() { ["level"] = 11 }, _ => { });
        secondClient.Dispose();
        anna.WaitUntil(() => anna.Read($"User/{anna.Id}").Fields.GetLong("level") == 11);
    }

    [Fact]
    public void Concurrent_transactions_lose_no_update()
    {
        var anna = Open().SignInAs("Anna");
        var secondClient = Open(anna.Key);
        secondClient.SignIn(anna.Id);
        var path = $"UserJourneys/{anna.Id}";
        var completedCount = 0;
        for (var i = 0; i < 10; i++)
            foreach (var device in new[] { anna, secondClient })
                device.Cloud.Documents.Transact(path, journey =>
                    new() { ["steps"] = journey.Fields.GetLong("steps") + 1 }, answer => completedCount += answer.Succeeded ? 1 : 0);
        for (var i = 0; i < 1000 && completedCount < 20; i++)
        {
            anna.WaitUntil(() => true);
            anna.Read(path);
            secondClient.Read(path);
        }
        Assert.Equal((20, 20L), (completedCount, anna.Read(path).Fields.GetLong("steps")));
    }
}
