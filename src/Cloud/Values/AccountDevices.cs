namespace Trillium.Cloud;

/// <summary>The devices in an account's document.</summary>
static class AccountDevices
{
    /// <summary>Field with the keys of devices that have entered another account. They are also in "keys", because they keep access.</summary>
    public const string FormerKeysField = "formerKeys";

    /// <summary>Returns the keys of the devices whose player uses the account.</summary>
    public static List<object?> GetActiveKeys(Fields account) => [.. account.GetList("keys").Except(account.GetList(FormerKeysField))];
}
