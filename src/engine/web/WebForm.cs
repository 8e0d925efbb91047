using System.Text;

namespace Tovan.Engine;

/// <summary>The fields of a form in the order they were added; a name may come twice.</summary>
public sealed class WebForm
{
    private readonly List<(string Name, string Value)> _fields = [];

    public WebForm AddField(string name, string? value)
    {
        _fields.Add((name, value ?? ""));
        return this;
    }

    internal byte[] Encode() =>
        Encoding.ASCII.GetBytes(string.Join('&', _fields.Select(static f => $"{Escape(f.Name)}={Escape(f.Value)}")));

    private static string Escape(string text) => Uri.EscapeDataString(text).Replace("%20", "+");
}
