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

    /// <summary>The second name of the last pair leads to the folder that an older version would have used for it.</summary>
    [Theory]
    [InlineData("Ana :)", "Ana :(")]
    [InlineData("\U0001F44B\U0001F3FB", "\U0001F44B\U0001F3FF")]
    [InlineData("Me & You", "Me \u2764 You")]
    public void Player_never_gets_the_folder_of_another_one(string firstPlayer, string secondPlayer)
    {
        string Visit(string player)
        {
            var preferences = new DataFolder(folder.Path, player).GetPath("preferences");
            if (!File.Exists(preferences)) File.WriteAllText(preferences, player);
            return File.ReadAllText(preferences);
        }
        foreach (var player in new[] { firstPlayer, secondPlayer, firstPlayer, secondPlayer }) Assert.Equal(player, Visit(player));
    }

    [Theory]
    [InlineData("Anna", "Hanna", "player-Hanna")]
    [InlineData("anna", "Anna", "player-Anna")]
    [InlineData("Ana :)", "Ana", "player-Ana")]
    [InlineData("", "Anna", "player-Anna")]
    public void Renamed_folder_belongs_to_the_player_with_the_new_name(string oldPlayer, string newPlayer, string newName)
    {
        var data = new DataFolder(folder.Path, oldPlayer);
        Directory.CreateDirectory(data.Path);
        File.WriteAllText(data.GetPath("preferences"), "roses");
        Directory.Move(data.Path, folder.GetPath(newName));
        for (var start = 0; start < 2; start++) Assert.Equal(folder.GetPath(newName), new DataFolder(folder.Path, newPlayer).Path);
        Assert.False(File.Exists(new DataFolder(folder.Path, oldPlayer).GetPath("preferences")));
    }

    [Fact]
    public void Progress_of_a_player_with_a_very_long_name_can_be_saved()
    {
        string GetFolder(char lastLetter) => new DataFolder(folder.Path, new string('\u0416', 130) + lastLetter).Path;
        File.WriteAllText(Path.Combine(GetFolder('a'), "preferences"), "roses");
        Assert.Equal((true, false), (File.Exists(Path.Combine(GetFolder('a'), "preferences")), File.Exists(Path.Combine(GetFolder('b'), "preferences"))));
    }

    [Fact]
    public void Folder_named_by_an_older_version_is_found()
    {
        Directory.CreateDirectory(folder.GetPath("player-Jose_"));
        File.WriteAllText(folder.GetPath("player-Jose_/preferences"), "roses");
        Assert.Equal("roses", File.ReadAllText(new DataFolder(folder.Path, "Jose\u0301").GetPath("preferences")));
    }
}
