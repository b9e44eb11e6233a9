using System.Diagnostics;

namespace Trillium.Cloud;

/// <summary>Who is next: of all lines on which something waits, the one that has used the least time. So nobody waits for those who ask for
/// more than others.</summary>
sealed class Turns
{
    const int MostAtOnce = 200;

    /// <summary>Whoever comes now waits no longer than for one commit.</summary>
    static readonly TimeSpan longest = TimeSpan.FromSeconds(0.03);

    readonly PriorityQueue<Session, (TimeSpan Used, long Number)> waiting = new();
    TimeSpan reached;
    long last;

    public bool IsAny => waiting.Count > 0;

    public void Add(Request request)
    {
        var session = request.Session;
        session.Waiting.Enqueue(request);
        if (session.Waiting.Count > 1) return;
        // Nobody saves up time by being silent.
        if (session.Used < reached) session.Used = reached;
        LineUp(session);
    }

    /// <summary>As much as one commit holds. What is in the batch already, from an attempt that failed, comes first.</summary>
    public IEnumerable<Request> Take(List<Request> batch)
    {
        foreach (var request in batch.ToList()) yield return request;
        var start = Stopwatch.GetTimestamp();
        while (batch.Count < MostAtOnce && Stopwatch.GetElapsedTime(start) < longest && waiting.TryDequeue(out var session, out _))
        {
            reached = session.Used;
            var begin = Stopwatch.GetTimestamp();
            batch.Add(session.Waiting.Peek());
            try
            {
                yield return batch[^1];
            }
            finally
            {
                session.Used += Stopwatch.GetElapsedTime(begin);
                session.Waiting.Dequeue();
                if (session.Waiting.Count > 0) LineUp(session);
            }
        }
    }

    void LineUp(Session session) => waiting.Enqueue(session, (session.Used, ++last));
}
