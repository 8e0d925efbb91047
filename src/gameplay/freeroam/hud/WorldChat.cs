using Tovan.Engine.Interface;
using Tovan.Vantorra.LogicDefines.Interfaces;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>Lets everybody read, each in his language, what somebody has achieved.</summary>
public static class WorldChat
{
    private const char Separator = '|';

    /// <summary>The rounds that are worth a word.</summary>
    private static readonly int[] s_rounds = [5, 10, 15, 20, 30, 40, 60, 80, 100];

    /// <param name="term">The key of the text; whoever reads it fills in the values.</param>
    public static void Tell(string term, params ReadOnlySpan<string> values)
    {
        string message = term;
        foreach (string value in values)
        {
            // Names may have any signs.
            message += Separator + value.Replace(Separator, '/');
        }

        Kernel.Inst.GetModule<IGamingPeripheralSystem>()?.SendBroadcastChatMsg(message, 0);
    }

    public static void TellRound(string term, int count)
    {
        if (Array.IndexOf(s_rounds, count) >= 0)
        {
            Tell(term, count.ToString());
        }
    }

    /// <summary>A text of such a message in the player's language. What has no text, or fits none, is shown as it came. Nothing that others have written counts as a tag.</summary>
    public static string Read(string message)
    {
        message = RichText.Escape(message);
        string[] parts = message.Split(Separator);
        string text = Texts.Of(parts[0]);
        if (parts is [RacewayField.BestLap, var lap])
        {
            parts[1] = GameTimes.Read(lap);
        }

        return text == parts[0] ? message : RichText.Format(text, [.. parts.Skip(1)]);
    }
}
