using System.Diagnostics;

namespace Trillium.Cloud;

/// <summary>Selects the next request: that of the client with the least recent processing time, so that nobody waits for heavy users.</summary>
sealed class FairScheduler
{
    const int MaxBatchSize = 200;

    /// <summary>Time limit of one batch, and so the longest wait for a new request.</summary>
    public static readonly TimeSpan MaxBatchTime = TimeSpan.FromSeconds(0.03);

    readonly HashSet<Session> sessions = [];

    public bool HasRequests => sessions.Count > 0;

    public void Enqueue(Request request)
    {
        request.Session.PendingRequests.Enqueue(request);
        sessions.Add(request.Session);
    }

    /// <summary>Adds requests to the batch and returns each, until it is full or its time is over. Starts with those that it already has from a
    /// failed attempt.</summary>
    public IEnumerable<Request> TakeBatch(List<Request> batch)
    {
        foreach (var request in batch.ToList()) yield return request;
        var start = Stopwatch.GetTimestamp();
        while (batch.Count < MaxBatchSize && Stopwatch.GetElapsedTime(start) < MaxBatchTime
            && sessions.MinBy(candidate => candidate.Usage) is { } session)
        {
            var requestStart = Stopwatch.GetTimestamp();
            batch.Add(session.PendingRequests.Dequeue());
            session.AddPending(-1);
            if (session.PendingRequests.Count == 0) sessions.Remove(session);
            try
            {
                yield return batch[^1];
            }
            finally
            {
                session.AddUsageSince(requestStart);
            }
        }
    }
}
