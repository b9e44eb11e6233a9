namespace Trillium.Server;

/// <summary>Calculates how long a client has to wait if it sends too much. Not thread-safe: each connection has its own.</summary>
/// <param name="minBurst">Number of requests that the client can always send at once after a pause, and when it has connected.</param>
/// <param name="getMaxRequestsPerSecond">Returns the current limit, which depends on the number of connections from the same network.</param>
sealed class RateLimiter(int minBurst, Func<double> getMaxRequestsPerSecond)
{
    /// <summary>This many bytes count as one request.</summary>
    public const double BytesPerRequest = 10_000;

    /// <summary>After a longer pause, the client can send as many requests at once as are otherwise allowed in this many seconds.</summary>
    const int BurstSeconds = 7;

    double allowedRequests = minBurst;
    long lastTime = TimeProvider.System.GetTimestamp();

    /// <summary>Charges requests, or a part of one, and returns how long the client has to wait.</summary>
    public TimeSpan Charge(double requests)
    {
        var now = TimeProvider.System.GetTimestamp();
        var maxRequestsPerSecond = getMaxRequestsPerSecond();
        var earnedRequests = TimeProvider.System.GetElapsedTime(lastTime, now).TotalSeconds * maxRequestsPerSecond;
        allowedRequests = Math.Min(Math.Max(minBurst, BurstSeconds * maxRequestsPerSecond), allowedRequests + earnedRequests) - requests;
        lastTime = now;
        return TimeSpan.FromSeconds(Math.Max(0, -allowedRequests / maxRequestsPerSecond));
    }
}
