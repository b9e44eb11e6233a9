namespace Trillium.Tools;

/// <summary>A command of the developer tools, such as "bench" in "./tool bench". <see cref="Run"/> returns 0 for success.</summary>
sealed record Verb(string Name, string Arguments, string Description, Func<string[], int> Run);
