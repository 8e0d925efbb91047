/*
 * Collects by reflection the types named Bare in four assemblies and describes each as a UI
 * binding, with names read from constants on its parent class.
 */
using System.Reflection;
using QaviBind;
using QaviFramework;

namespace Tovan.Stage;

/// <summary>Every screen of the game without its behaviour, so that each can be opened alone.</summary>
public static class BareScreens
{
    /// <summary>
    /// Must stay above All: static initializers run from top to bottom, and All would otherwise
    /// find null here.
    /// </summary>
    private static readonly string[] s_modules = ["Lobby", "Gameplay", "Tutorial", "DevTools"];

    public static List<UIBindVo> All { get; } =
    [
        .. from module in s_modules
           from type in Assembly.Load(module).GetTypes()
           where type.Name == "Bare" && type.BaseType!.BaseType!.Namespace == typeof(UIBase).Namespace
           select new UIBindVo
           {
               // Three levels are used: the grandparent is the framework class, the parent the
               // screen, and Bare itself the type to create.
               CodeType = type.BaseType!.BaseType!,
               BaseType = type.BaseType,
               CreatorType = type,
               PkgName = Text(type, "PkgName"),
               ResName = Text(type, "ResName"),
               ResPath = Text(type, "ResPath"),
           },
    ];

    public static bool Exists(string name) => All.Exists(screen => screen.ResName == name);

    /// <summary>
    /// GetField finds only public constants declared on the parent itself, not those it inherits; a
    /// missing one throws while All is being built.
    /// </summary>
    private static string Text(Type type, string constant) => (string)type.BaseType!.GetField(constant)!.GetRawConstantValue()!;
}
