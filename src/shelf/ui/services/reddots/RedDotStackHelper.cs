/*
 * Turns a RedDotStack record into display text: what changed, when, where the change began and
 * which calls led to it. GetStackContent caches what AnalysisStack builds for a trace; the other
 * texts are formatted anew on each call. The stored switches decide which frames and details a
 * stack text has, so their setters go through Set, which also empties the cache. GetSource asks
 * RedDotMgr for the dot's description, which is there only after its LoadKeyAsset has succeeded;
 * before that the name stays empty and an error is logged.
 */
using System.Diagnostics;
using System.Globalization;
using System.Text;
using Tovan.Engine;

namespace QaviFramework;

/// <summary>Puts the changes of red dots into words, for whoever inspects them.</summary>
public static class RedDotStackHelper
{
    private const string EngineNamespace = "Tovan.Engine";

    /// <summary>
    /// StackTrace compares by reference, so two traces with the same frames get two entries. An
    /// entry keeps its trace alive until ClearStackContentDic runs.
    /// </summary>
    private static readonly Dictionary<StackTrace, string> s_texts = [];

    private static BoolPrefs s_hideEngine = new("RedDot_StackHide" + EngineNamespace, defValue: true);
    private static BoolPrefs s_hideBind = new("RedDot_StackHideQaviBind", defValue: true);
    private static BoolPrefs s_hideFramework = new("RedDot_StackHideQaviFramework", defValue: true);
    private static BoolPrefs s_showIndex = new("RedDot_ShowStackIndex");
    private static BoolPrefs s_showFile = new("RedDot_ShowFileNameStack", defValue: true);
    private static BoolPrefs s_showPath = new("RedDot_ShowFilePath");

    public static bool StackHideEngine { get => s_hideEngine.Value; set => Set(ref s_hideEngine, value); }

    public static bool StackHideQaviBind { get => s_hideBind.Value; set => Set(ref s_hideBind, value); }

    public static bool StackHideQaviFramework { get => s_hideFramework.Value; set => Set(ref s_hideFramework, value); }

    public static bool ShowStackIndex { get => s_showIndex.Value; set => Set(ref s_showIndex, value); }

    public static bool ShowFileNameStack { get => s_showFile.Value; set => Set(ref s_showFile, value); }

    public static bool ShowFilePath { get => s_showPath.Value; set => Set(ref s_showPath, value); }

    /// <summary>What changed, and whether it began here or below.</summary>
    public static string GetOS(RedDotStack record, RedDotData currentData)
    {
        // Without FirstData the left side is null, which equals no key, so the text then speaks of
        // a child.
        string from = record.FirstData?.ChangeData.Key == currentData.Key ? "自己改变" : "有子类改变";
        switch (record.RedDotOSType)
        {
            case ERedDotOSType.Count:
                return string.Create(CultureInfo.InvariantCulture, $"{from}数量 {record.OriginalCount}  >>  {record.ChangeCount}");
            case ERedDotOSType.Tips:
                return string.Create(CultureInfo.InvariantCulture, $"{from}提示 {record.ChangeTips}  >>  {record.OriginalCount}  >>  {record.ChangeCount}");
            default:
                Log.Error("此枚举没有实现 " + record.RedDotOSType);
                return "";
        }
    }

    /// <summary>
    /// The invariant culture keeps the slashes and colons, which a custom format would otherwise
    /// swap for the culture's own separators.
    /// </summary>
    public static string GetTime(RedDotStack record) => record.DataTime.ToString("yyyy/MM/dd - HH:mm:ss", CultureInfo.InvariantCulture);

    public static string GetSource(RedDotStack record)
    {
        if (record.FirstData is not { } first)
        {
            return "";
        }

        ERedDotKeyType key = first.ChangeData.Key;
        return string.Create(
            CultureInfo.InvariantCulture,
            $"改变的红点ID: {(int)key}  名称: {RedDotMgr.Inst.GetKeyDes(key)}    当前提示: {first.ChangeTips}  >>  {first.OriginalCount}  >>  {first.ChangeCount}");
    }

    public static string GetStackContent(RedDotStack record)
    {
        if (record.StackTrace is not { } trace)
        {
            return "";
        }

        if (!s_texts.TryGetValue(trace, out string? text))
        {
            text = AnalysisStack(trace);
            // When the filters leave no frame, the notice is cached in place of the empty text.
            s_texts[trace] = text = text.Length > 0 ? text : "无堆栈显示 可能都被屏蔽了";
        }

        return text;
    }

    public static string AnalysisStack(StackTrace stackTrace)
    {
        StringBuilder text = SbPool.Get();
        for (int i = 0; i < stackTrace.FrameCount; i++)
        {
            StackFrame frame = stackTrace.GetFrame(i)!;
            // A frame without a method or declaring type has no name to print. A type outside any
            // namespace is tested as "", which none of the filters match.
            if (frame.GetMethod() is not { DeclaringType: { } type } method || IsHidden(type.Namespace ?? ""))
            {
                continue;
            }

            // Hidden frames count too: with 0 and 1 hidden, the first frame shown has index 2.
            string index = ShowStackIndex ? i.ToString(CultureInfo.InvariantCulture) : "";
            text.Append(CultureInfo.InvariantCulture, $"{index} {type.Namespace}.{type.Name} : {method.Name} : {frame.GetFileLineNumber()}");
            if (ShowFileNameStack && frame.GetFileName() is { } file)
            {
                // In "a/b.cs" the last separator is at 1, so the cut starts at 2 and leaves
                // "b.cs"; without a separator, -1 + 1 = 0 keeps the whole name.
                text.Append("\n\tFile: ").Append(ShowFilePath ? file : file[(file.LastIndexOfAny(['\\', '/']) + 1)..]);
            }

            text.Append("\n\n");
        }

        return SbPool.PutAndToStr(text);
    }

    public static void ClearStackContentDic() => s_texts.Clear();

    /// <summary>
    /// Matches the text anywhere in the namespace, so nested namespaces are hidden as well.
    /// </summary>
    private static bool IsHidden(string space) =>
        (StackHideEngine && space.Contains(EngineNamespace)) || (StackHideQaviBind && space.Contains("QaviBind")) || (StackHideQaviFramework && space.Contains("QaviFramework"));

    private static void Set(ref BoolPrefs prefs, bool value)
    {
        prefs.Value = value;
        ClearStackContentDic();
    }
}
