using Trillium.Cloud;

namespace Trillium.Ports;

/// <summary>Invented people with accounts elsewhere, for those who test the game. All players of a machine share them.</summary>
/// <param name="folder">Where their keys are kept.</param>
public sealed class LocalPeople(string folder) : IIdentityProvider
{
    /// <summary>Lets the player say who it is, or turn back by answering null. Unset, it is always the first.</summary>
    public Action<IReadOnlyList<string>, Action<string?>>? Choose { get; set; }

    public static IReadOnlyList<string> Names { get; } = ["Ada", "Ben", "Cleo"];

    public void SignIn(Action<Identity?> answer)
    {
        if (Choose is null) Answer(Names[0]);
        else Choose(Names, Answer);

        void Answer(string? name) => Port.Answer(answer, name is null ? null : Find(name));
    }

    public void SignOut(Action signedOut) => Port.Answer(signedOut);

    Identity Find(string name)
    {
        using var key = DeviceKey.OpenOrCreate(Path.Combine(folder, name));
        return new(DeviceKey.Hash(key.PublicKey), $"{name.ToLowerInvariant()}@example.org", key.PrivateKey) { Name = name };
    }
}
