using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Social;

/// <summary>Calls functions of the cloud. Rejects a change that is requested twice within a second, for example by a double click.</summary>
public sealed class CloudFunctionManager
{
    static readonly TimeSpan minRepeatInterval = TimeSpan.FromSeconds(1);

    readonly Dictionary<string, long> recentCalls = [];

    public static CloudFunctionManager I => Game.Current.Get(() => new CloudFunctionManager());

    /// <summary>Calls back immediately if the call is rejected or its answer is cached.</summary>
    /// <param name="cache">Cache for the answers of calls that only read; null for calls that change something.</param>
    public void Call(string name, Fields arguments, Action<Answer<Fields>> callback, CachingManager? cache = null)
    {
        if (!FirebaseManager.IsInitialized)
        {
            Log.Warn("Please wait to Firebase App initiatlized.");
            callback(Answer<Fields>.Failed(ErrorMessage.CloudUnreachable));
            return;
        }
        var callKey = Describe(name, arguments);
        if (cache is not null)
        {
            cache.GetOrSend(callKey, Send, callback);
            return;
        }
        if (RecordAndCheckRepeated(callKey))
        {
            Log.Warn($"{name}: call too fast (Limit {minRepeatInterval.TotalSeconds}s).");
            callback(Answer<Fields>.Failed(ErrorMessage.InvalidRequest));
            return;
        }
        Send(callback);

        void Send(Action<Answer<Fields>> onAnswer) => Game.Current.Get<ICloud>().Functions.Call(name, arguments, result =>
        {
            // Screens show only that it has failed. A lost connection has an entry of its own in the log.
            if (!result.Succeeded && result.Error != CloudClient.Unreachable) Log.Warn($"{name} encountered an error: {result.Error}");
            LoginManager.OnCloudError(result.Error);
            onAnswer(result);
        });
    }

    bool RecordAndCheckRepeated(string callKey)
    {
        var clock = Game.Current.Time;
        foreach (var (recentCall, time) in recentCalls)
            if (clock.GetElapsedTime(time) >= minRepeatInterval) recentCalls.Remove(recentCall);
        return !recentCalls.TryAdd(callKey, clock.GetTimestamp());
    }

    static string Describe(string name, object? value) => value switch
    {
        Fields fields => $"{name}({string.Join(',', fields.Select(field => Describe(field.Key, field.Value)))})",
        IEnumerable<object?> list => $"{name}[{string.Join(',', list.Select(item => Describe("", item)))}]",
        _ => $"{name}={value}",
    };
}
