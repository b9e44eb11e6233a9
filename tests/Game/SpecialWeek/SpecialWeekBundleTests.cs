using System.Diagnostics;
using System.IO.Compression;
using Trillium.Engine;
using Trillium.Ports;
using Trillium.SpecialWeek;
using Trillium.Tools;

namespace Trillium.Tests;

/// <summary>Tests feasts (seasonal events) that the game downloads as ZIP files. The game must reject invalid files.</summary>
public sealed class SpecialWeekBundleTests : IDisposable
{
    const string Map = """<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 1080 1920"><rect width="1080" height="1920" fill="#8FD0A0"/></svg>""";
    const string Week = """{ "special_week": "midsummer", "name": "Midsummer", "like": "easter" }""";

    const string Harvest = """{ "special_week": "harvest", "name": "Harvest", "like": "autumn" }""";

    static string ReadExample(string file) => File.ReadAllText(Path.Combine(SpecialWeekBundle.ExampleFolder, file));

    readonly FreshGame fresh = new(day: new(2027, 6, 20));
    readonly TemporaryFolder folder = new();
    readonly IDisposable logSubscription = Log.Capture(_ => { });

    public void Dispose()
    {
        fresh.Dispose();
        folder.Dispose();
        logSubscription.Dispose();
    }

    string CreateZip(params (string Name, string Text)[] files)
    {
        var path = folder.GetPath("week.zip");
        File.Delete(path);
        using var archive = ZipFile.Open(path, ZipArchiveMode.Create);
        foreach (var (name, text) in files)
        {
            var level = name == "map.svg" ? CompressionLevel.NoCompression : CompressionLevel.Fastest;
            using var entry = new StreamWriter(archive.CreateEntry(name, level).Open());
            entry.Write(text);
        }
        return path;
    }

    /// <summary>Downloads the file as at the start of the game. Returns the current feast, or null if there is none.</summary>
    SpecialWeekMasterData? Download(string path, string name = "midsummer", string startDate = "6/19/2027")
    {
        fresh.Game.Register<IRemoteConfiguration>(new Settings
        {
            ["SpecialWeek"] = $$"""{ "special_week": "{{name}}", "start_date": "{{startDate}}", "file": "{{new Uri(path)}}" }""",
        });
        fresh.Game.Register(new SpecialWeekBundleManager());
        SpecialWeekManager.FetchBundle();
        // Downloads can take long on a busy machine.
        for (var startTime = Stopwatch.GetTimestamp(); SpecialWeekBundleManager.I.IsFetching;)
        {
            Assert.True(Stopwatch.GetElapsedTime(startTime) < TimeSpan.FromMinutes(2));
            fresh.Input.Wait();
            Thread.Sleep(5);
        }
        return SpecialWeekManager.I.MasterData;
    }

    [Fact]
    public void Downloaded_feast_has_its_own_map_and_remains_if_the_file_is_deleted_or_damaged()
    {
        var path = CreateZip(("week.json", ReadExample("week.json")), ("map.svg", ReadExample("map.svg")));
        for (var downloadIndex = 0; downloadIndex < 3; downloadIndex++)
        {
            var week = Download(path)!;
            Assert.Equal(("midsummer", "Midsummer", "holiday/bank-easter"), (week.Type.OriginName, week.Type.DisplayName, week.Type.Art.Foreground));
            Assert.Equal(new(1080, 1920), Picture.Find(week.Type.Art.Map).Size);
            if (downloadIndex == 0) File.WriteAllText(path, "spoilt");
            else File.Delete(path);
        }
    }

    [Theory]
    // A file that is missing, damaged or for another feast.
    [InlineData(null, "harvest", "6/19/2027", "midsummer")]
    [InlineData("nonsense", "harvest", "6/19/2027", "midsummer")]
    [InlineData(Week, "harvest", "6/19/2027", "midsummer")]
    [InlineData(Harvest, "harvest", "2027-06-19", "midsummer")]
    [InlineData(Harvest, "harvest", "6/19/2027", "harvest")]
    // The next feast has to wait.
    [InlineData(Harvest, "harvest", "6/29/2027", "midsummer")]
    public void Running_feast_lasts_until_a_valid_one_replaces_it(string? newWeek, string name, string startDate, string expected)
    {
        Assert.NotNull(Download(CreateZip(("week.json", Week), ("map.svg", Map))));
        var newFile = folder.GetPath("new.zip");
        if (newWeek is not null) File.Move(CreateZip(("week.json", newWeek), ("map.svg", Map)), newFile);
        for (var start = 0; start < 2; start++) Assert.Equal(expected, Download(newFile, name, startDate)?.Type.OriginName);
        fresh.Game.Get<TimeServerManager>().TestOffset = TimeSpan.FromDays(9);
        fresh.Input.Wait();
        Assert.Equal(startDate == "6/29/2027" ? "harvest" : null, SpecialWeekManager.I.MasterData?.Type.OriginName);
    }

    [Fact]
    public void Drawing_with_the_size_linked_gradients_and_notes_of_a_drawing_program_is_accepted()
    {
        const string drawing = """
            <svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink" width="210mm" height="297mm" viewBox="0 0 1080 1920">
              <metadata><note:work xmlns:note="urn:note"/></metadata><note:view zoom="2" xmlns:note="urn:note"><note:grid/></note:view>
              <defs><linearGradient id="a"><stop stop-color="#8FD0A0"/></linearGradient><linearGradient id="b" xlink:href="#a"/></defs>
              <rect width="1080" height="1920" fill="url(#b)"/>
            </svg>
            """;
        Assert.NotNull(Download(CreateZip(("week.json", Week), ("map.svg", drawing))));
    }

    [Theory]
    [InlineData("<!DOCTYPE svg PUBLIC 'a' 'b'><svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 9 9'/>", "remove that")]
    [InlineData("<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 9 9'><text>1</text></svg>", "<text>, but can contain only shapes")]
    public void What_a_drawing_must_not_contain_is_explained(string drawing, string expectedError)
    {
        File.WriteAllText(folder.GetPath("map.svg"), drawing);
        Assert.Contains(expectedError, SvgValidator.FindError(folder.GetPath("map.svg")));
    }

    [Fact]
    public void Misspelt_name_in_the_description_is_logged()
    {
        File.WriteAllText(folder.GetPath("map.svg"), Map);
        File.WriteAllText(folder.GetPath("week.json"), Week.Replace("}", """, "tile": ["31-meadow"] }"""));
        var logLines = new List<string>();
        using (Log.Capture(logLines.Add)) SpecialWeekBundle.Read(folder.Path);
        Assert.Contains("Ignored \"tile\"", Assert.Single(logLines));
    }

    [Theory]
    [InlineData("../map.svg", Map)]
    [InlineData("/tmp/map.svg", Map)]
    [InlineData("run.sh", "rm")]
    [InlineData("bank.svg", "<svg")]
    [InlineData("bank.svg", "<svg xmlns='http://www.w3.org/2000/svg'/>")]
    [InlineData("bank.svg", "<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 9 9'><image href='../../secret.svg'/></svg>")]
    [InlineData("bank.svg", "<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 9 9'><rect fill='url(#a) url(http://a.b/c)'/></svg>")]
    [InlineData("bank.svg", "<!DOCTYPE svg [<!ENTITY a 'b'>]><svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 9 9'>&a;</svg>")]
    public void Bundle_with_an_invalid_or_unsafe_file_is_rejected(string name, string content) =>
        Assert.Null(Download(CreateZip(("week.json", Week), ("map.svg", Map), (name, content))));

    [Theory]
    [InlineData("""{ "special_week": "xmas", "name": "Xmas", "like": "easter" }""")]
    [InlineData("""{ "special_week": "midsummer", "name": "Midsummer", "like": "nothing" }""")]
    [InlineData("""{ "special_week": "midsummer", "name": "A name that no ribbon is long enough for", "like": "easter" }""")]
    [InlineData("""{ "special_week": "midsummer", "name": "Midsummer", "like": "easter", "tiles": ["../seasons"] }""")]
    [InlineData("""{ "special_week": "midsummer", "name": "Midsummer", "like": "easter", "tiles": ["31-meadow"] }""")]
    [InlineData("""{ "special_week": "midsummer", "name": "Midsummer", "like": "easter", "layouts": ["flower", "stra"] }""")]
    [InlineData("nonsense")]
    public void Bundle_with_an_invalid_description_is_rejected(string description) =>
        Assert.Null(Download(CreateZip(("week.json", description), ("map.svg", Map))));

    [Fact]
    public void Bundle_with_an_oversized_or_damaged_file_is_rejected()
    {
        Assert.Null(Download(CreateZip(("week.json", Week), ("map.svg", Map.Replace("<rect", new string(' ', 2 << 20) + "<rect")))));
        var path = CreateZip(("week.json", Week), ("map.svg", Map));
        var content = File.ReadAllBytes(path);
        content[content.AsSpan().IndexOf("8FD0A0"u8)] = (byte)'7';
        File.WriteAllBytes(path, content);
        Assert.Null(Download(path));
    }
}
