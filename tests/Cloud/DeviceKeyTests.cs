using System.Security.Cryptography;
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

    [Fact]
    public void A_key_is_written_in_one_way_alone()
    {
        using var key = new DeviceKey();
        bool Proves(string spelling) => DeviceKey.IsSigned(spelling, "question", key.Sign("question"));
        Assert.True(Proves(key.Public));
        Assert.False(Proves($" {key.Public}"));
        Assert.False(Proves(Convert.ToBase64String([.. Convert.FromBase64String(key.Public), .. new byte[200_000]])));
    }

    [Fact]
    public void A_key_of_another_kind_proves_nothing()
    {
        foreach (var curve in new[] { ECCurve.NamedCurves.nistP521, ECCurve.NamedCurves.brainpoolP256r1 })
        {
            using var key = ECDsa.Create(curve);
            var signature = Convert.ToBase64String(key.SignData("question"u8, HashAlgorithmName.SHA256));
            Assert.False(DeviceKey.IsSigned(Convert.ToBase64String(key.ExportSubjectPublicKeyInfo()), "question", signature));
        }
    }

    [Fact]
    public void Games_that_begin_together_on_a_new_device_have_one_key()
    {
        using var folder = new TemporaryFolder();
        for (var i = 0; i < 20; i++)
        {
            var path = folder.File($"key{i}");
            var keys = Enumerable.Range(0, 8).Select(_ => DeviceKey.Open(path)).ToList();
            Assert.Single(keys.AsParallel().WithDegreeOfParallelism(8).Select(key => key.Public).Distinct());
            foreach (var key in keys) key.Dispose();
        }
    }

    [Fact]
    public void A_damaged_key_makes_room_for_a_new_one()
    {
        using var folder = new TemporaryFolder();
        var path = folder.File("key");
        File.WriteAllText(path, new string('x', 1000));
        using var key = DeviceKey.Open(path);
        var known = key.Public;
        using var again = DeviceKey.Open(path);
        Assert.Equal(known, again.Public);
    }
}
