/*
 * Scans loaded assemblies by reflection, choosing types by their assembly's name or by an
 * interface they implement, directly or through a base.
 */
namespace QaviFramework;

/// <summary>Finds the types of the loaded program.</summary>
public static class AppDomainExt
{
    /// <summary>
    /// Compares simple assembly names exactly, case included; without names nothing is scanned.
    /// </summary>
    public static Type[] GetTypesByAssemblyName(this AppDomain domain, params string[] names) =>
        names.Length == 0 ? [] : [.. domain.GetAssemblies().Where(a => names.Contains(a.GetName().Name)).SelectMany(static a => a.GetTypes())];

    public static Type[] GetTypesByInterface(this AppDomain domain, Type interfaceType) =>
        [.. AppDomain.CurrentDomain.GetAssemblies().SelectMany(static a => a.GetTypes()).Where(t => t.GetInterfaces().Contains(interfaceType))];
}
