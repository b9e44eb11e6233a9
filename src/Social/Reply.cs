using Trillium.Cloud;
using Trillium.Engine;

namespace Trillium.Social;

/// <summary>An answer on its way to a routine, which waits for it with <c>yield return reply</c>. A cancelled routine never sees it.</summary>
public sealed class Reply<T>
{
    Answer<T>? answer;

    /// <param name="request">Is sent at once; what it is given takes the answer.</param>
    public Reply(Action<Action<Answer<T>>> request) => request(taken => answer = taken);

    public T? Value => answer is { } taken ? taken.Value : default;
    public string? Error => answer?.Error;
    public bool Succeeded => answer is { Succeeded: true };

    public static implicit operator Wait(Reply<T> reply) => Wait.Until(() => reply.answer is not null);
}
