using Trillium.Cloud;
using Trillium.Engine;

namespace Trillium.Social;

/// <summary>A pending answer for a routine, which waits for it with <c>yield return reply</c>. A cancelled routine never receives it.</summary>
public sealed class Reply<T>
{
    Answer<T>? answer;

    /// <param name="request">Called immediately with a delegate that receives the answer.</param>
    public Reply(Action<Action<Answer<T>>> request) => request(result => answer = result);

    public T? Value => answer is { } result ? result.Value : default;
    public string? Error => answer?.Error;
    public bool Succeeded => answer is { Succeeded: true };

    public static implicit operator Wait(Reply<T> reply) => Wait.Until(() => reply.answer is not null);
}
