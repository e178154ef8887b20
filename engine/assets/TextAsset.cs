namespace Engine;

/// <summary>A packaged text: a table of strings, design data, a script.</summary>
public sealed record TextAsset(string Name, string Text);
