using Trillium.Cloud;
using Trillium.Engine;

namespace Trillium.Tests;

public sealed class DeviceKeyTests
{
    [Fact]
    public void Who_cannot_read_their_key_plays_with_another_until_they_can()
    {
        using var folder = new TemporaryFolder();
        var path = folder.File("key");
        using var key = DeviceKey.Open(path);
        var known = key.Public;
        using (new FileStream(path, FileMode.Open, FileAccess.ReadWrite, FileShare.None))
        {
            using var other = DeviceKey.Open(path);
            Assert.True(DeviceKey.IsSigned(other.Public, "question", other.Sign("question")));
        }
        using var again = DeviceKey.Open(path);
        Assert.Equal(known, again.Public);
    }
}
