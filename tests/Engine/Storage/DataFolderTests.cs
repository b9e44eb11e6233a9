using Trillium.Engine;

namespace Trillium.Tests;

public sealed class DataFolderTests : IDisposable
{
    readonly TemporaryFolder folder = new();

    public void Dispose() => folder.Dispose();

    [Fact]
    public void Each_player_of_a_device_has_a_name_that_stays()
    {
        string Name(string player) => new DataFolder(folder.Path, player).DeviceId;
        Assert.Equal((Name(""), Name("anna")), (Name(""), Name("anna")));
        Assert.NotEqual(Name(""), Name("anna"));
    }

    [Theory]
    [InlineData("\u0938\u0940\u092e\u093e", "\u0938\u094b\u092e\u093e")]
    [InlineData("\U0001F431", "\U0001F436")]
    public void Names_that_differ_only_in_accents_or_pictures_share_no_progress(string one, string other)
    {
        string Find(string player) => new DataFolder(folder.Path, player).Path;
        Assert.NotEqual(Find(one), Find(other));
        Assert.Equal(folder.Path, Path.GetDirectoryName(Find("../" + one)));
    }

    [Fact]
    public void Whoever_has_played_under_such_a_name_finds_their_progress()
    {
        Directory.CreateDirectory(folder.File("player-Jose_"));
        File.WriteAllText(folder.File("player-Jose_/preferences"), "roses");
        Assert.Equal("roses", File.ReadAllText(new DataFolder(folder.Path, "Jose\u0301").File("preferences")));
    }
}
