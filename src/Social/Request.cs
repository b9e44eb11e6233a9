using Trillium.Cloud;
using Trillium.Engine;

namespace Trillium.Social;

/// <summary>A request to the cloud, sent by a routine that waits for the answer with <c>yield return request</c>.</summary>
public sealed class Request<T>
{
    Answer<T>? answer;

    /// <param name="send">Sends the request. Called immediately, with a delegate that receives the answer.</param>
    public Request(Action<Action<Answer<T>>> send) => send(result => answer = result);

    public T? Value => answer is { } result ? result.Value : default;
    public string? Error => answer?.Error;
    public bool Succeeded => answer is { Succeeded: true };

    public static implicit operator Wait(Request<T> request) => Wait.Until(() => request.answer is not null);
}
