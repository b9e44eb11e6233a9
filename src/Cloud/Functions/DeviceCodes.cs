using System.Security.Cryptography;

namespace Trillium.Cloud;

/// <summary>Codes that one device shows and another one types, which then opens the same account. Each is good once, for a few minutes.</summary>
static class DeviceCodes
{
    /// <summary>Without those that look alike.</summary>
    const string Letters = "ABCDEFGHJKLMNPQRSTUVWXYZ23456789";
    const int Length = 8;

    public static Fields Create(Caller caller, Fields arguments)
    {
        var code = RandomNumberGenerator.GetString(Letters, Length);
        Accounts.Keep(caller, code, caller.Id, caller.Settings.CodeLife);
        return new() { ["code"] = code };
    }

    /// <summary>Whose account a code opens; nothing for one that opens none.</summary>
    public static Fields Find(Caller caller, Fields arguments)
    {
        if (Accounts.Opens(caller, arguments.Text("code")) is not { } account) return [];
        caller.OpenGardenOf(account);
        return new() { ["uid"] = account };
    }
}
