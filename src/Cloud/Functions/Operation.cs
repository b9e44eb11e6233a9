namespace Trillium.Cloud;

/// <summary>A kind of request that clients can send.</summary>
/// <param name="Writes">Whether it changes documents, and so needs a transaction.</param>
/// <param name="SignsIn">Whether the user that it returns is then signed in on the connection.</param>
/// <param name="AllowsSignedOut">Whether clients can send it before they have signed in. Not needed if <paramref name="SignsIn"/> is true.</param>
/// <param name="CreatesToken">Whether its answer contains a new token. The answer is then not saved: a repeated request creates another one.</param>
sealed record Operation(Func<Caller, Fields, object?> Execute, bool Writes = false, bool SignsIn = false, bool AllowsSignedOut = false,
    bool CreatesToken = false)
{
    /// <summary>Operations by the field "do" of the request. Those that clients call by name are in the class Functions.</summary>
    public static readonly Dictionary<string, Operation> All = new()
    {
        ["read"] = new(DocumentOperations.Read),
        ["find"] = new(DocumentOperations.Find),
        ["add"] = new(DocumentOperations.Add, Writes: true),
        ["merge"] = new(DocumentOperations.Merge, Writes: true),
        ["delete"] = new(DocumentOperations.Delete, Writes: true),
        ["enter"] = new(Accounts.SignInWithToken, Writes: true, SignsIn: true),
        ["enterAnonymously"] = new(Accounts.SignInAnonymously, Writes: true, SignsIn: true),
        ["enterByProvider"] = new(Accounts.SignInWithProvider, Writes: true, SignsIn: true),
        ["link"] = new(Accounts.Link, Writes: true),
        ["rename"] = new(Accounts.Rename),
        ["idToken"] = new(Accounts.CreateIdToken, Writes: true, CreatesToken: true),
    };
}
