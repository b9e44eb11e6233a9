namespace Trillium.Cloud;

/// <summary>The answer to a request: a value, or the reason why there is none.</summary>
public readonly record struct Answer<T>(T? Value, string? Error)
{
    [System.Diagnostics.CodeAnalysis.MemberNotNullWhen(true, nameof(Value))]
    [System.Diagnostics.CodeAnalysis.MemberNotNullWhen(false, nameof(Error))]
    public bool Succeeded => Error is null;

    /// <summary>Converts the value of a successful answer.</summary>
    public Answer<TOther> Convert<TOther>(Func<T, TOther> convert) => Succeeded ? convert(Value) : Answer<TOther>.Failed(Error);

    public static implicit operator Answer<T>(T value) => new(value, null);
    public static Answer<T> Failed(string error) => new(default, error);
}
