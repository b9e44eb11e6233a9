namespace Trillium.Cloud;

/// <summary>How many accounts begin behind one network address within an hour.</summary>
static class Newcomers
{
    static readonly TimeSpan span = TimeSpan.FromHours(1);

    public static void Count(Caller caller)
    {
        if (caller.Address.Length == 0) return;
        var path = new DocumentPath(Collections.Memory, DeviceKey.NameOf(caller.Address));
        var memory = caller.Store.Read(path).Fields;
        var isOver = memory.Stamp("ttl") is not { } end || end.Date <= caller.Store.Date;
        var count = isOver ? 0 : memory.Whole("accounts");
        if (count >= caller.Settings.AccountsAnHour) throw new Refusal("Too many players have begun there within an hour");
        caller.Store.Write(path, new() { ["accounts"] = count + 1, ["ttl"] = isOver ? Stamp.Of(caller.Store.Date + span) : memory["ttl"] });
    }
}
