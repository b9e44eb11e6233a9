namespace Trillium.Cloud;

/// <summary>What the cloud does for players in one step, by the names that clients use.</summary>
static class Functions
{
    static readonly Dictionary<string, Func<Caller, Fields, object?>> all = new()
    {
        ["generateAccessToken"] = Accounts.GenerateAccessToken,
        ["checkUserProvider"] = Accounts.CheckProvider,
    };

    public static object? Call(Caller caller, Fields request)
    {
        if (!all.TryGetValue(request.Text("name"), out var function)) throw new Refusal("The cloud does not know how to do this");
        if (caller.Id.Length == 0 && function != Accounts.GenerateAccessToken) throw new Refusal("Sign in first");
        return function(caller, request.Map("arguments") ?? []);
    }
}
