namespace Tovan.Vantorra.Car;

/// <summary>A label by which a curve is found again while somebody looks for an error.</summary>
public readonly record struct DebugData(string? log, string? id, string? type)
{
    public static DebugData Set_Log(string? log) => new(log, null, null);

    public static DebugData Set_Log_ID(string? log, string? id) => new(log, id, null);

    public static DebugData Set_Log_ID_Type(string? log, string? id, string? type) => new(log, id, type);
}
