using System.Reflection;
using System.Runtime.Loader;

namespace Tovan.Vantorra.Patch;

/// <summary>Holds the libraries of an update apart from the installed ones. .NET would else give the installed library whenever one of the same name is asked for.</summary>
internal sealed class UpdatedProgram() : AssemblyLoadContext("update")
{
    private readonly Dictionary<string, Assembly> _loaded = [];

    public Assembly Load(byte[] image)
    {
        Assembly assembly = LoadFromStream(new MemoryStream(image));
        return _loaded[assembly.GetName().Name!] = assembly;
    }

    /// <summary>Null leads to what the program brings of others, such as the system's own libraries.</summary>
    protected override Assembly? Load(AssemblyName name) => _loaded.GetValueOrDefault(name.Name!);
}
