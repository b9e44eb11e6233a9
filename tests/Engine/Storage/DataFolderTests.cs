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
}
