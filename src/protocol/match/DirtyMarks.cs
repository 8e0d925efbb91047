using Google.Protobuf.Collections;

namespace Tovan.Vantorra.Network;

/// <summary>Takes back what the last diff has marked.</summary>
public static class DirtyMarks
{
    /// <summary>SPEED: the marks stay and say no. Clearing the map would drop a node for each, and the next diff would make them anew.</summary>
    public static void Wipe(MapField<int, bool> marks)
    {
        int left = marks.Count;
        for (int field = 1; left > 0 && field < VantorraV2.PrivatePlayerData.DirtyFieldMapFieldNumber; field++)
        {
            if (marks.TryGetValue(field, out bool isDirty))
            {
                left--;
                if (isDirty)
                {
                    marks[field] = false;
                }
            }
        }
    }
}
