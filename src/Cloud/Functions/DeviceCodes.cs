using System.Security.Cryptography;

namespace Trillium.Cloud;

/// <summary>Codes to sign in on another device, once and within a few minutes.</summary>
static class DeviceCodes
{
    /// <summary>Without I, O, 0 and 1, which are easily confused.</summary>
    const string Alphabet = "ABCDEFGHJKLMNPQRSTUVWXYZ23456789";
    const int Length = 8;

    public static Fields Create(Caller caller, Fields arguments)
    {
        var code = RandomNumberGenerator.GetString(Alphabet, Length);
        Accounts.SaveToken(caller, code, caller.Id, caller.Settings.DeviceCodeLifetime);
        return new() { ["code"] = code };
    }

    /// <summary>Returns the id of the account that created the code, and lets the caller read its garden for some minutes. Empty if the code is
    /// invalid.</summary>
    public static Fields GrantGardenAccess(Caller caller, Fields arguments)
    {
        if (Accounts.FindAccountIdByToken(caller, arguments.GetString("code")) is not { } accountId) return [];
        caller.GrantGardenAccess(accountId);
        return new() { ["uid"] = accountId };
    }
}
