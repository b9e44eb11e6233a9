namespace Trillium.Cloud;

/// <summary>Takes away what players and teams that are gone have said. That can be very much,
/// so it goes in portions and nobody waits for it.</summary>
static class Farewells
{
    const int AtOnce = 200;

    /// <param name="field">What a message calls them by: "sender" or "channel".</param>
    public static void Begin(Store store, string field, string id)
    {
        if (!Sweep(store, new Query(Collections.Chat).Where(field, id)))
            store.Write(new(Collections.Farewell, id), new() { ["field"] = field, ["at"] = Marker.Now });
    }

    /// <summary>Goes on where something is left. False when there was nothing.</summary>
    public static bool Sweep(Store store)
    {
        if (store.Find(new Query(Collections.Farewell) with { Limit = 1 }) is not [var left]) return false;
        // Who begins anew may have the same id, and says other things.
        var messages = new Query(Collections.Chat).Where(left.Fields.Text("field"), left.Id).Where("createdAt", Comparison.Less, left.Fields["at"]!);
        if (Sweep(store, messages)) store.Delete(left.Path);
        return true;
    }

    /// <summary>True when that was all.</summary>
    static bool Sweep(Store store, Query messages)
    {
        var portion = store.FindSome(messages, AtOnce);
        foreach (var message in portion) store.Delete(message.Path);
        return portion.Count < AtOnce;
    }
}
