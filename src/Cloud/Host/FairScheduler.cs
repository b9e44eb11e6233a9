using System.Diagnostics;

namespace Trillium.Cloud;

/// <summary>Who is next: of all who wait, those for whom the cloud has worked least lately. So nobody waits for others who ask for more.</summary>
sealed class Turns
{
    const int MostAtOnce = 200;

    /// <summary>Whoever comes now waits no longer than for this.</summary>
    public static readonly TimeSpan Longest = TimeSpan.FromSeconds(0.03);

    readonly HashSet<Session> waiting = [];

    public bool IsAny => waiting.Count > 0;

    public void Add(Request request)
    {
        request.Session.Waiting.Enqueue(request);
        waiting.Add(request.Session);
    }

    /// <summary>As much as one commit holds. What is in the batch already, from an attempt that failed, comes first.</summary>
    public IEnumerable<Request> Take(List<Request> batch)
    {
        foreach (var request in batch.ToList()) yield return request;
        var start = Stopwatch.GetTimestamp();
        while (batch.Count < MostAtOnce && Stopwatch.GetElapsedTime(start) < Longest && waiting.MinBy(one => one.Turn) is { } session)
        {
            var begin = Stopwatch.GetTimestamp();
            batch.Add(session.Waiting.Dequeue());
            session.Wait(-1);
            if (session.Waiting.Count == 0) waiting.Remove(session);
            try
            {
                yield return batch[^1];
            }
            finally
            {
                session.Charge(begin);
            }
        }
    }
}
