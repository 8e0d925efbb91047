/*
 * Teaches ContentElements the words that layouts use for screens. Install registers them: the
 * three head words lead to ReadHead with their own EUICodeType, while "raises" and "shows" go to
 * ScreenBinders. ReadHead puts the tables on the node's object at once, but leaves filling them to
 * ScreenTables at the node's end.
 */
using System.Xml.Linq;
using Qavi;
using QaviBind;
using Tovan.Engine;
using Tovan.Engine.Content;
using Tovan.Engine.Interface;
using Tovan.Vantorra.TovanUIExtend.WheelConfig;

[assembly: EnginePart<Tovan.UI.Layouts.ScreenWords>]

namespace Tovan.UI.Layouts;

/// <summary>The words by which a layout speaks to the code of its screen: <c>panel</c>, <c>view</c> and <c>component</c> at its top, <c>raises</c> on controls, <c>shows</c> on what follows a value.</summary>
internal sealed class ScreenWords : IEnginePart
{
    public static void Install()
    {
        ContentElements.Prefer<Text, TovanText>();
        ContentElements.Prefer<Image, TovanImage>();
        ContentElements.Prefer<Button, TovanButton>();
        ContentElements.Prefer<InputField, TovanInputField>();
        ContentElements.Prefer<Slider, TovanSlider>();
        ContentElements.RegisterNote("panel", static (node, head) => ReadHead(node, head, EUICodeType.Panel));
        ContentElements.RegisterNote("view", static (node, head) => ReadHead(node, head, EUICodeType.View));
        ContentElements.RegisterNote("component", static (node, head) => ReadHead(node, head, EUICodeType.Component));
        ContentElements.RegisterNote("parts", static (_, _) => { }); // for the build, which writes a class from it
        ContentElements.RegisterAttribute("raises", static (node, text) => ScreenBinders.Raise(node.Object, text), onRects: true);
        ContentElements.RegisterAttribute("shows", static (node, text) => ScreenBinders.Show(node.Object, text), onRects: true);
    }

    /// <summary>
    /// The head's element name chose the kind; its lists are not read until the callback below
    /// runs.
    /// </summary>
    private static void ReadHead(ContentNode node, XElement head, EUICodeType kind)
    {
        SceneObject root = node.Object;
        UIBindCDETable table = root.AddComponent<UIBindCDETable>();
        table.UICodeType = kind;
        // The package is required: without it the FormatException leaves before the other tables
        // are added and before any filling is scheduled.
        table.PkgName = head.Attribute("package")?.Value ?? throw new FormatException($"a {head.Name.LocalName} needs its 'package'");
        table.ResName = root.Name;
        // These three must be set before the callback runs, since ScreenTables.Fill uses them
        // without a null check.
        table.ComponentTable = root.AddComponent<UIBindComponentTable>();
        table.DataTable = root.AddComponent<UIBindDataTable>();
        table.EventTable = root.AddComponent<UIBindEventTable>();
        // Fill searches the children of this object by path and collects the tables on them, so it
        // has to wait until they exist.
        node.AtEnd(() =>
        {
            ScreenTables.Fill(table, head);
            ScreenSounds.Add(root, head);
        });
    }
}
