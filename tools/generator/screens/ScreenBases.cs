/*
 * Runs the generation for one module, from reading its layouts to saving the C# for screens,
 * templates and provider. Write walks the module's folder and the shared 'parts' folder, hands
 * each tree to PartClasses and, for a screen of the module, goes on to Screen.Read and
 * WriteClasses. Part classes and provider come after the loop because they need what was gathered
 * over the files. These steps share one set of written paths, which must be complete when
 * CodeText.DropOthers gets it. Layout errors are printed and counted, so one run can report slips
 * in several files.
 */
namespace Tovan.Generator;

/// <summary>Writes, for each screen of a folder of layouts, the base of its class, and the list by which the game finds them all.</summary>
internal static class ScreenBases
{
    /// <summary>The modules by their folder below <c>content/interface</c>.</summary>
    private static readonly Dictionary<string, string> s_namespaces = new()
    {
        ["lobby"] = "Tovan.Vantorra.GamingPeripheralSystem",
        ["gameplay"] = "Tovan.Vantorra.GamePlay",
        ["tutorial"] = "Tovan.Vantorra.Tutorial",
        ["devtools"] = "Tovan.Vantorra.Debug",
    };

    /// <summary>
    /// The position is the sort key in WriteProvider. Keep the words in step with ScreenHead.Kinds:
    /// a kind that is missing here would get index -1 and come before the panels.
    /// </summary>
    private static readonly string[] s_kinds = ["panel", "view", "component"];

    public static int Write(string content, string module, string folder)
    {
        LayoutFiles files = new(content);
        List<Screen> screens = [];
        PartClasses parts = new();
        HashSet<string> written = [];
        int faults = 0;
        string top = Path.Combine(content, "interface");
        // Templates in the shared folder can name this module in their 'in' attribute, so that
        // folder is read whichever module is being written.
        foreach (string file in FindLayouts(top, module).Concat(FindLayouts(top, "parts")))
        {
            string name = Path.GetFileNameWithoutExtension(file);
            try
            {
                // Build returns null only when the file does not exist, and this one has just been
                // listed.
                LayoutNode root = files.Build(Path.ChangeExtension(Path.GetRelativePath(content, file), null))!;
                parts.Add(module, file, root);
                // A screen is written only from a file whose direct folder bears the module's
                // name. Other layouts in the walk, such as the shared ones, still give their part
                // classes.
                if (root.Screen is { } head && Path.GetFileName(Path.GetDirectoryName(file)) == module)
                {
                    // A module with screens needs an entry in s_namespaces: a missing key throws
                    // KeyNotFoundException, which the catch below does not take.
                    Screen screen = Screen.Read(name, s_namespaces[module], head, root);
                    screens.Add(screen);
                    string code = Path.Combine(folder, name + ".g.cs");
                    written.Add(code);
                    WriteClasses(screen).Save(code);
                }
            }
            catch (LayoutError error)
            {
                Console.Error.WriteLine(error.Message);
                faults++;
            }
        }

        try
        {
            parts.Write(folder, written);
        }
        catch (LayoutError error)
        {
            Console.Error.WriteLine(error.Message);
            faults++;
        }

        // A module without a namespace gets no provider, while its part classes are written all
        // the same.
        if (s_namespaces.TryGetValue(module, out string? space))
        {
            string provider = Path.Combine(folder, "UIBindProvider.g.cs");
            written.Add(provider);
            WriteProvider(space, screens).Save(provider);
        }

        CodeText.DropOthers(folder, written);
        // The result is 1 after any layout error, even though the layouts that passed have been
        // written.
        return faults > 0 ? 1 : 0;
    }

    /// <summary>
    /// A missing folder counts as empty. The file system promises no order, so the ordinal sort
    /// keeps the generated provider the same from one machine to the next.
    /// </summary>
    private static IEnumerable<string> FindLayouts(string top, string folder) =>
        !Directory.Exists(Path.Combine(top, folder)) ? []
            : Directory.EnumerateFiles(Path.Combine(top, folder), "*.xml", SearchOption.AllDirectories)
                .Where(static f => !f.EndsWith("-sample.xml", StringComparison.Ordinal)).Order(StringComparer.Ordinal);

    /// <summary>The full name of the class of a screen inside another one.</summary>
    public static string ClassOf(LayoutNode screen)
    {
        // 'interface/lobby/Shop' splits so that way[1] is 'lobby' and the last step 'Shop', which
        // gives global::Tovan.Vantorra.GamingPeripheralSystem.Shop. The class takes the file's
        // name, not the name the element has where it is used. The folder is looked up only when
        // the head names no namespace, so a screen outside the folders in s_namespaces must name
        // one.
        string[] way = screen.Location.Split('/');
        return $"global::{screen.Screen!.Namespace ?? s_namespaces[way[1]]}.{way[^1]}";
    }

    /// <summary>
    /// Generated screens and part classes write component types by their short names as the layout
    /// gives them. A type from another namespace needs its using added here, or the generated code
    /// will not compile.
    /// </summary>
    public static void WriteUsings(CodeText code)
    {
        code.Line("using Qavi;");
        code.Line("using QaviBind;");
        code.Line("using QaviFramework;");
        code.Line("using Tovan.CoreDefines.Enums;");
        code.Line("using Tovan.Engine;");
        code.Line("using Tovan.Engine.Interface;");
        code.Line("using Tovan.Engine.Minimap;");
        code.Line("using Tovan.Engine.Motion;");
        code.Line("using Tovan.Vantorra.TovanUIExtend;");
        code.Line("using Tovan.Vantorra.TovanUIExtend.WheelConfig;");
        code.Line();
    }

    /// <summary>
    /// Writes the base into the module's namespace and, unless the head is abstract, an empty
    /// partial class into the namespace that the head may name. Package and the option attributes
    /// are checked only when they are read here, so a LayoutError can still come out of this
    /// method.
    /// </summary>
    private static CodeText WriteClasses(Screen screen)
    {
        CodeText code = new();
        WriteUsings(code);
        code.Open($"namespace {screen.Namespace}");
        code.Line($"/// <summary>What the layout gives to <c>{screen.Name}</c>.</summary>");
        code.Open($"public abstract class {screen.Name}Base : {screen.FrameworkBase}");
        code.Line($"public const string PkgName = \"{screen.Head.Package}\";");
        code.Line($"public const string ResName = \"{screen.Name}\";");
        code.Line($"public const string ResPath = \"{screen.Path}\";");
        code.Line();
        code.Open($"protected {screen.Name}Base()");
        code.Close();
        foreach (string option in screen.Head.Options())
        {
            code.Line();
            code.Line(option);
        }

        // The properties hold null until the generated UIBind has run; the null! only quiets the
        // compiler, so screen code must not use them earlier.
        foreach (Bound part in screen.Components.Concat(screen.Values).Concat(screen.Children))
        {
            code.Line();
            code.Line($"public {part.Type} {part.Property} {{ get; private set; }} = null!;");
        }

        foreach (ScreenEvent e in screen.Events)
        {
            code.Line();
            code.Line($"protected {e.Type} {e.Name} {{ get; private set; }} = null!;");
            code.Line();
            code.Line($"protected {e.Handle} {e.Name}Handle {{ get; private set; }} = null!;");
        }

        WriteBinding(code, screen);
        // The handlers are empty and virtual, so a screen's own class overrides just the events it
        // wants to act on.
        foreach (ScreenEvent e in screen.Events)
        {
            code.Line();
            code.Open($"protected virtual void On{e.Name}Action({e.Parameter})");
            code.Close();
        }

        code.Line();
        code.Line("/// <summary>The layout without its behaviour, to look at and to test.</summary>");
        code.Line($"public sealed class Bare : {screen.Name}Base;");
        code.Close();
        code.Close();
        if (!screen.Head.IsAbstract)
        {
            // The other half is written by hand; without one the screen can be opened all the same.
            code.Line();
            code.Open($"namespace {screen.Head.Namespace ?? screen.Namespace}");
            code.Open($"public partial class {screen.Name} : global::{screen.Namespace}.{screen.Name}Base");
            code.Close();
            code.Close();
        }

        return code;
    }

    private static void WriteBinding(CodeText code, Screen screen)
    {
        code.Line();
        // Sealed, so that a handwritten screen class cannot replace the binding and leave the
        // properties null.
        code.Open("protected sealed override void UIBind()");
        foreach (Bound part in screen.Components)
        {
            // A parts class is no component and cannot be looked up itself; the RectTransform is
            // found and wrapped in it.
            code.Line(part.Type.EndsWith(PartsHead.Ending, StringComparison.Ordinal)
                ? $"{part.Property} = new(ComponentTable.FindComponent<RectTransform>(\"{part.Name}\")!);"
                : $"{part.Property} = ComponentTable.FindComponent<{part.Type}>(\"{part.Name}\")!;");
        }

        foreach (Bound part in screen.Values)
        {
            code.Line($"{part.Property} = DataTable.FindDataValue<{part.Type}>(\"{part.Name}\")!;");
        }

        foreach (Bound part in screen.Children)
        {
            // Not there when the screen is shown bare.
            code.Line($"{part.Property} = (CDETable.FindUIBase(\"{part.Name}\") as {part.Type})!;");
        }

        foreach (ScreenEvent e in screen.Events)
        {
            code.Line($"{e.Name} = EventTable.FindEvent<{e.Type}>(\"{e.Name}\")!;");
            // The handle is kept because UnUIBind needs it to remove this same handler. The event
            // must be found first, as Add is called on it.
            code.Line($"{e.Name}Handle = {e.Name}.Add(On{e.Name}Action);");
        }

        code.Close();
        code.Line();
        code.Open("protected sealed override void UnUIBind()");
        foreach (ScreenEvent e in screen.Events)
        {
            code.Line($"{e.Name}.Remove({e.Name}Handle);");
        }

        code.Close();
    }

    private static CodeText WriteProvider(string space, List<Screen> screens)
    {
        CodeText code = new();
        code.Line("using QaviBind;");
        code.Line("using QaviFramework;");
        code.Line();
        code.Line($"namespace {space}.QaviCodeGenerated;");
        code.Line();
        code.Line("/// <summary>Ties every screen class of this module to its layout: panels, then views, then components.</summary>");
        code.Open("public static class UIBindProvider");
        code.Line("public static UIBindVo[] Get() =>");
        code.Line("[");
        // Abstract screens have no class of their own generated that could be created, so they are
        // left out. OrderBy is stable: within a kind, screens keep the order in which their files
        // were read.
        foreach (Screen screen in screens.Where(static s => !s.Head.IsAbstract).OrderBy(static s => Array.IndexOf(s_kinds, s.Head.Kind)))
        {
            string own = $"global::{screen.Head.Namespace ?? screen.Namespace}.{screen.Name}";
            string generated = $"global::{screen.Namespace}.{screen.Name}Base";
            // Package, name and path are taken from the constants of the generated base, so
            // WriteClasses remains the one place that writes their values.
            code.Line($"    new() {{ CodeType = typeof({screen.FrameworkBase}), BaseType = typeof({generated}), CreatorType = typeof({own}), "
                + $"PkgName = {generated}.PkgName, ResName = {generated}.ResName, ResPath = {generated}.ResPath, Create = static () => new {own}() }},");
        }

        code.Line("];");
        code.Close();
        return code;
    }
}
