namespace Trillium.Cloud;

/// <summary>A player's count of won levels, visible only to this player.</summary>
sealed class JourneyRule : AccessRule
{
    static readonly TimeSpan lifetime = TimeSpan.FromDays(30);

    public override Query? Restrict(Caller caller, Query query) => null;
    public override bool CanRead(Caller caller, Document document) => document.Id == caller.Id;

    public override int GetMaxLength(CloudSettings settings) => settings.MaxMessageDocumentLength;

    public override Fields AcceptWrite(Caller caller, Document current, Fields requested) =>
        current.Id == caller.Id ? requested.Merge(new() { ["ttl"] = caller.Store.GetExpiry(lifetime) })
            : throw new RequestRejectedException("This belongs to somebody else");

    public override void CheckDelete(Caller caller, Document document) { }
}
