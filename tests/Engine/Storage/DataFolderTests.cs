using Trillium.Engine;

namespace Trillium.Tests;

public sealed class DataFolderTests : IDisposable
{
    readonly TemporaryFolder folder = new();

    public void Dispose() => folder.Dispose();

    [Fact]
    public void Each_player_on_a_computer_has_a_permanent_device_id()
    {
        string GetDeviceId(string player) => new DataFolder(folder.Path, player).DeviceId;
        Assert.Equal((GetDeviceId(""), GetDeviceId("anna")), (GetDeviceId(""), GetDeviceId("anna")));
        Assert.NotEqual(GetDeviceId(""), GetDeviceId("anna"));
    }

    [Theory]
    [InlineData("\u0938\u0940\u092e\u093e", "\u0938\u094b\u092e\u093e")]
    [InlineData("\U0001F431", "\U0001F436")]
    public void Names_that_differ_only_in_combining_marks_or_emojis_have_separate_folders(string firstPlayer, string secondPlayer)
    {
        string GetFolder(string player) => new DataFolder(folder.Path, player).Path;
        Assert.NotEqual(GetFolder(firstPlayer), GetFolder(secondPlayer));
        Assert.Equal(folder.Path, Path.GetDirectoryName(GetFolder("../" + firstPlayer)));
    }

    [Fact]
    public void Folder_named_by_an_older_version_is_found()
    {
        Directory.CreateDirectory(folder.GetPath("player-Jose_"));
        File.WriteAllText(folder.GetPath("player-Jose_/preferences"), "roses");
        Assert.Equal("roses", File.ReadAllText(new DataFolder(folder.Path, "Jose\u0301").GetPath("preferences")));
    }
}
