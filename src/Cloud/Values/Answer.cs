namespace Trillium.Cloud;

/// <summary>What came of a request: a value, or the reason why there is none.</summary>
public readonly record struct Answer<T>(T? Value, string? Error)
{
    [System.Diagnostics.CodeAnalysis.MemberNotNullWhen(true, nameof(Value))]
    [System.Diagnostics.CodeAnalysis.MemberNotNullWhen(false, nameof(Error))]
    public bool Succeeded => Error is null;

    /// <summary>The same answer, its value seen in another way.</summary>
    public Answer<TOther> As<TOther>(Func<T, TOther> read) => Succeeded ? read(Value) : Answer<TOther>.Failed(Error);

    public static implicit operator Answer<T>(T value) => new(value, null);
    public static Answer<T> Failed(string error) => new(default, error);
}
