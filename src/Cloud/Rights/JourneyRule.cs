namespace Trillium.Cloud;

/// <summary>Each player has one, which nobody else sees.</summary>
sealed class JourneyRule : Rule
{
    static readonly TimeSpan life = TimeSpan.FromDays(30);

    public override Query? Narrow(Caller caller, Query query) => null;
    public override bool MayRead(Caller caller, Document document) => document.Id == caller.Id;

    public override Fields Write(Caller caller, Document before, Fields after) =>
        before.Id == caller.Id ? after.Merge(new() { ["ttl"] = Stamp.Of(caller.Store.Date + life) })
            : throw new Refusal("This belongs to somebody else");

    public override void Delete(Caller caller, Document document) { }
}
