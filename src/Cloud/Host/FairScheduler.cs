using System.Diagnostics;

namespace Trillium.Cloud;

/// <summary>Decides whose request is next: prefers clients from networks that have used little processing time lately.</summary>
sealed class FairScheduler
{
    const int MaxBatchSize = 200;

    /// <summary>After this time a batch takes no further requests, so that new ones do not wait long.</summary>
    public static readonly TimeSpan MaxBatchTime = TimeSpan.FromSeconds(0.015);

    readonly HashSet<Session> waitingSessions = [];

    public bool HasRequests => waitingSessions.Count > 0;

    public void Enqueue(Request request)
    {
        request.Session.PendingRequests.Enqueue(request);
        waitingSessions.Add(request.Session);
    }

    /// <summary>Adds requests to the batch and returns each, until the batch is full or its time is over. Begins with those that a failed attempt has
    /// left in the batch.</summary>
    public IEnumerable<Request> TakeBatch(List<Request> batch)
    {
        foreach (var request in batch.ToList()) yield return request;
        var start = Stopwatch.GetTimestamp();
        while (batch.Count < MaxBatchSize && Stopwatch.GetElapsedTime(start) < MaxBatchTime
            && waitingSessions.MinBy(candidate => candidate.Usage) is { } session)
        {
            var requestStart = Stopwatch.GetTimestamp();
            batch.Add(session.PendingRequests.Dequeue());
            session.ChangePendingCount(-1);
            if (session.PendingRequests.Count == 0) waitingSessions.Remove(session);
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
