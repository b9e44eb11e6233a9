using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Social;

/// <summary>Asks the cloud to do something. The same thing is not done twice within a second, however often a button is pressed.</summary>
public sealed class CloudFunctionManager
{
    static readonly TimeSpan limitDelayTime = TimeSpan.FromSeconds(1);

    readonly Dictionary<string, long> lately = [];

    public static CloudFunctionManager I => Game.Current.Get(() => new CloudFunctionManager());

    /// <summary>What is refused, or answered from the cache, is answered at once.</summary>
    /// <param name="cache">Given by those who only want to know something: they may ask as often as they like.</param>
    public void Call(string name, Fields arguments, Action<Answer<Fields>> callback, CachingManager? cache = null)
    {
        if (!FirebaseManager.IsInitialized)
        {
            Log.Warn("Please wait to Firebase App initiatlized.");
            callback(Answer<Fields>.Failed(ErrorMessage.FirebaseError));
            return;
        }
        var call = Describe(name, arguments);
        if (cache is not null)
        {
            cache.Ask(call, Send, callback);
            return;
        }
        if (IsRepeated(call))
        {
            Log.Warn($"{name}: call too fast (Limit {limitDelayTime.TotalSeconds}s).");
            callback(Answer<Fields>.Failed(ErrorMessage.FunctionError));
            return;
        }
        Send(callback);

        void Send(Action<Answer<Fields>> answer) => Game.Current.Get<ICloud>().Functions.Call(name, arguments, told =>
        {
            LoginManager.Hear(told.Error);
            answer(told);
        });
    }

    bool IsRepeated(string call)
    {
        var time = Game.Current.Time;
        foreach (var (former, moment) in lately)
            if (time.GetElapsedTime(moment) >= limitDelayTime) lately.Remove(former);
        return !lately.TryAdd(call, time.GetTimestamp());
    }

    static string Describe(string name, object? value) => value switch
    {
        Fields fields => $"{name}({string.Join(',', fields.Select(field => Describe(field.Key, field.Value)))})",
        IEnumerable<object?> list => $"{name}[{string.Join(',', list.Select(item => Describe("", item)))}]",
        _ => $"{name}={value}",
    };
}
