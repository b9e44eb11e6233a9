using Trillium.Engine;

namespace Trillium.Tests;

public sealed class DataFolderTests : IDisposable
{
    readonly TemporaryFolder folder = new();

    public void Dispose() => folder.Dispose();

    [Fact]
    public void Each_player_of_a_device_has_a_stable_device_id()
    {
        string IdOf(string player) => new DataFolder(folder.Path, player).DeviceId;
        Assert.Equal((IdOf(""), IdOf("anna")), (IdOf(""), IdOf("anna")));
        Assert.NotEqual(IdOf(""), IdOf("anna"));
    }

    [Theory]
    [InlineData("\u0938\u0940\u092e\u093e", "\u0938\u094b\u092e\u093e")]
    [InlineData("\U0001F431", "\U0001F436")]
    public void Names_that_differ_only_in_accents_or_emojis_have_separate_folders(string one, string other)
    {
        string Find(string player) => new DataFolder(folder.Path, player).Path;
        Assert.NotEqual(Find(one), Find(other));
        Assert.Equal(folder.Path, Path.GetDirectoryName(Find("../" + one)));
    }

    [Fact]
    public void Folder_named_by_an_older_version_is_found()
    {
        Directory.CreateDirectory(folder.GetPath("player-Jose_"));
        File.WriteAllText(folder.GetPath("player-Jose_/preferences"), "roses");
        Assert.Equal("roses", File.ReadAllText(new DataFolder(folder.Path, "Jose\u0301").GetPath("preferences")));
    }
}
