namespace Trillium.Cloud;

/// <summary>Saved gardens. Clients see theirs in their "User" document, but it is stored separately, because it is large and private.</summary>
static class Gardens
{
    public const string FieldName = "gameData";

    /// <summary>Whether a field path leads into a garden.</summary>
    public static bool IsGardenField(string field) => field == FieldName || field.StartsWith($"{FieldName}.", StringComparison.Ordinal);

    /// <summary>Adds the garden to the user's fields. Earlier versions stored it there, where it stays until the user changes the document.</summary>
    public static Fields MergeGarden(Store store, Document user) => user.Fields.Merge(store.Read(GetPath(user.Id)).Fields);

    /// <summary>Removes the garden from the fields to write, and stores it separately.</summary>
    public static void SaveSeparately(Caller caller, Fields user)
    {
        if (user.Remove(FieldName, out var garden))
            caller.Store.Write(GetPath(caller.Id), new() { [FieldName] = garden }, caller.Settings.MaxDocumentLength);
        else Delete(caller.Store, caller.Id);
    }

    public static void Delete(Store store, string id) => store.Delete(GetPath(id));

    static DocumentPath GetPath(string id) => new(Collections.Garden, id);
}
