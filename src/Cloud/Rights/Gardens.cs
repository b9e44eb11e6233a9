namespace Trillium.Cloud;

/// <summary>Saved gardens. Players find theirs in their "User" document, but it lies beside it: it is large, and nobody else's business.</summary>
static class Gardens
{
    public const string Field = "gameData";

    /// <summary>Whether a field, or a path through fields, leads into a garden.</summary>
    public static bool IsIn(string field) => field == Field || field.StartsWith($"{Field}.", StringComparison.Ordinal);

    /// <summary>Earlier versions have kept it in the document itself. There it stays until its player changes anything.</summary>
    public static Fields Join(Store store, Document user) => user.Fields.Merge(store.Read(PathOf(user.Id)).Fields);

    /// <summary>Takes the garden out of what will be written, and puts it into its place.</summary>
    public static void Part(Caller caller, Fields user)
    {
        if (user.Remove(Field, out var garden)) caller.Store.Write(PathOf(caller.Id), new() { [Field] = garden }, caller.Settings.LongestDocument);
        else Delete(caller.Store, caller.Id);
    }

    public static void Delete(Store store, string id) => store.Delete(PathOf(id));

    static DocumentPath PathOf(string id) => new(Collections.Garden, id);
}
