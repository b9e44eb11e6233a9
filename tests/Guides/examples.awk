# Writes each C# example of a guide to a file of its own. The compiler reports the guide and its line, because of #line.
/^```csharp$/ { example = folder "/Example" FNR ".cs"; printf "#line %d \"%s\"\n", FNR + 1, FILENAME > example; next }
/^```$/ { example = "" }
example { print > example }
