namespace cfg;

/// <summary>A table cannot be used. The message is one sentence for whoever writes the table.</summary>
public sealed class DataFormatError(string message) : FormatException(message);
