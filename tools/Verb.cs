namespace Trillium.Tools;

/// <summary>One thing the workbench can do; its exit code tells whether what it checks holds.</summary>
sealed record Verb(string Name, string Help, Func<string[], int> Run);
