namespace Trillium.Cloud;

/// <summary>One thing that a device can ask for.</summary>
/// <param name="Writes">It needs a commit.</param>
/// <param name="SignsIn">It answers a user, and whoever asked is that user from then on.</param>
/// <param name="IsForAll">It is done for those who have not signed in, too.</param>
sealed record Operation(Func<Caller, Fields, object?> Answer, bool Writes = false, bool SignsIn = false, bool IsForAll = false)
{
    public static readonly Dictionary<string, Operation> All = new()
    {
        ["read"] = new(DocumentOperations.Read),
        ["find"] = new(DocumentOperations.Find),
        ["add"] = new(DocumentOperations.Add, Writes: true),
        ["merge"] = new(DocumentOperations.Merge, Writes: true),
        ["delete"] = new(DocumentOperations.Delete, Writes: true),
        ["enter"] = new(Accounts.Enter, Writes: true, SignsIn: true),
        ["enterAnonymously"] = new(Accounts.EnterAnonymously, Writes: true, SignsIn: true),
        ["enterByProvider"] = new(Accounts.EnterByProvider, Writes: true, SignsIn: true),
        ["link"] = new(Accounts.Link, Writes: true),
        ["rename"] = new(Accounts.Rename, Writes: true),
        ["idToken"] = new(Accounts.IdToken, Writes: true),
    };
}
