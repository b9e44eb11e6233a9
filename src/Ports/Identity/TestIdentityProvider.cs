using Trillium.Cloud;

namespace Trillium.Ports;

/// <summary>Simulates an identity provider with a few invented people, for testing.</summary>
/// <param name="folder">Folder that contains the keys of the invented people.</param>
public sealed class TestIdentityProvider(string folder) : IIdentityProvider
{
    /// <summary>Asks the player for one of the names, and calls back with it, or with null to cancel. If not set, the first name is used.</summary>
    public Action<IReadOnlyList<string>, Action<string?>>? Choose { get; set; }

    public static IReadOnlyList<string> Names { get; } = ["Ada", "Ben", "Cleo"];

    public void SignIn(Action<Identity?> callback)
    {
        if (Choose is null) Finish(Names[0]);
        else Choose(Names, Finish);

        void Finish(string? name) => Callback.Post(callback, name is null ? null : CreateIdentity(name));
    }

    public void SignOut(Action onSignedOut) => Callback.Post(onSignedOut);

    Identity CreateIdentity(string name)
    {
        using var key = DeviceKey.OpenOrCreate(Path.Combine(folder, name));
        return new(DeviceKey.Hash(key.PublicKey), $"{name.ToLowerInvariant()}@example.org", key.PrivateKey) { Name = name };
    }
}
