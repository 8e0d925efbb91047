using System.Globalization;
using System.Text.RegularExpressions;
using Qavi;
using Tovan.Vantorra.GamePlay.Consts;
using Tovan.Vantorra.GamePlay.Enums;
using Tovan.Vantorra.Network;

namespace Vantorra.Logic.Debug.Runtime;

/// <summary>Runs lines such as "cv 1003": a word, then whole numbers.</summary>
public static partial class GMCommandLine
{
    /// <summary>Words that nobody knows are passed over.</summary>
    public static void Run(string line)
    {
        string[] parts = Blanks().Replace(line, " ").Split(' ');
        if (!GMCommandShortcut.CommandsMap.TryGetValue(parts[0], out EGMCommand command))
        {
            if (GMCommandShortcut.OtherCommandsMap.Contains(parts[0]))
            {
                HttpGMCommand.SendHttpGMCommand(parts[0], parts);
            }

            return;
        }

        int[] arguments = new int[parts.Length - 1];
        for (int i = 0; i < arguments.Length; i++)
        {
            if (!int.TryParse(parts[i + 1], NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out arguments[i]))
            {
                Tip.Show("GM指令的参数必须为整数" + line);
                return;
            }
        }

        Send(command, arguments);
    }

    /// <summary>Outside a match there is nobody to ask.</summary>
    public static void Send(EGMCommand command, params int[] arguments) =>
        GameLogicConnection.Inst?.RequestDebug((int)command, arguments, (success, code) =>
            Tip.Show(success ? $"RequestDebug 成功 command = {(int)command}" : $"RequestDebug 失败 command = {(int)command}, code={code}"));

    [GeneratedRegex(@"\s+")]
    private static partial Regex Blanks();
}
