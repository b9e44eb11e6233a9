using System.Security.Cryptography;
using Trillium.Cloud;
using Trillium.Engine;

namespace Trillium.Tests;

public sealed class DeviceKeyTests
{
    [Fact]
    public void Temporary_key_is_used_while_the_key_file_is_locked()
    {
        using var folder = new TemporaryFolder();
        var path = folder.GetPath("key");
        using var key = DeviceKey.OpenOrCreate(path);
        var publicKey = key.PublicKey;
        using (new FileStream(path, FileMode.Open, FileAccess.ReadWrite, FileShare.None))
        {
            using var temporaryKey = DeviceKey.OpenOrCreate(path);
            Assert.True(DeviceKey.Verify(temporaryKey.PublicKey, "question", temporaryKey.Sign("question")));
        }
        using var reopenedKey = DeviceKey.OpenOrCreate(path);
        Assert.Equal(publicKey, reopenedKey.PublicKey);
    }

    [Fact]
    public void Public_key_has_only_one_valid_encoding()
    {
        using var key = new DeviceKey();
        bool IsAccepted(string encoding) => DeviceKey.Verify(encoding, "question", key.Sign("question"));
        Assert.True(IsAccepted(key.PublicKey));
        Assert.False(IsAccepted($" {key.PublicKey}"));
        Assert.False(IsAccepted(Convert.ToBase64String([.. Convert.FromBase64String(key.PublicKey), .. new byte[200_000]])));
    }

    [Fact]
    public void Keys_on_curves_other_than_P256_are_rejected()
    {
        foreach (var curve in new[] { ECCurve.NamedCurves.nistP521, ECCurve.NamedCurves.brainpoolP256r1 })
        {
            using var key = ECDsa.Create(curve);
            var signature = Convert.ToBase64String(key.SignData("question"u8, HashAlgorithmName.SHA256));
            Assert.False(DeviceKey.Verify(Convert.ToBase64String(key.ExportSubjectPublicKeyInfo()), "question", signature));
        }
    }

    [Fact]
    public void Games_that_start_at_the_same_time_use_the_same_key()
    {
        using var folder = new TemporaryFolder();
        for (var i = 0; i < 20; i++)
        {
            var path = folder.GetPath($"key{i}");
            var keys = Enumerable.Range(0, 8).Select(_ => DeviceKey.OpenOrCreate(path)).ToList();
            Assert.Single(keys.AsParallel().WithDegreeOfParallelism(8).Select(key => key.PublicKey).Distinct());
            foreach (var key in keys) key.Dispose();
        }
    }

    [Fact]
    public void Damaged_key_file_is_replaced()
    {
        using var folder = new TemporaryFolder();
        var path = folder.GetPath("key");
        File.WriteAllText(path, new string('x', 1000));
        using var key = DeviceKey.OpenOrCreate(path);
        var publicKey = key.PublicKey;
        using var reopenedKey = DeviceKey.OpenOrCreate(path);
        Assert.Equal(publicKey, reopenedKey.PublicKey);
    }
}
