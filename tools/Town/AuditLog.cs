namespace Trillium.Tools;

/// <summary>Records results of the simulated players' requests, and all errors. <see cref="Auditor"/> compares the gifts with the database.</summary>
sealed class AuditLog
{
    /// <summary>The ID of the gift request for each gift that was paid. The key is the ID of the gift's mail.</summary>
    public Dictionary<string, string> PaidGifts { get; } = [];

    /// <summary>Number of gifts whose mail may have been deleted without payment, because the answer was lost.</summary>
    public int UncertainGiftCount { get; set; }

    /// <summary>Ids of the messages that the cloud has confirmed.</summary>
    public HashSet<string> SentMessages { get; } = [];

    public int RequestCount { get; set; }
    /// <summary>Includes requests of attackers, whether they failed or not.</summary>
    public int FailedOrRogueRequestCount { get; set; }
    public List<string> Errors { get; } = [];
}
