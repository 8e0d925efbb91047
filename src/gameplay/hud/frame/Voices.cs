using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Maths;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Decides who may speak where over the road. Whoever speaks has an area here; where two areas meet, what matters more is seen and the other is covered until that has gone.</summary>
public static class Voices
{
    /// <summary>Canvas units by which areas may touch: bands and shadows have soft edges.</summary>
    private const float Touch = 6;

    private static readonly List<Speaker> s_all = [];

    /// <summary>As long as the element lives.</summary>
    /// <param name="speaks">Where being active is not enough.</param>
    public static void Add(RectTransform area, VoiceKind voice, Func<bool>? speaks = null)
    {
        Speaker speaker = new(area, voice, speaks);
        s_all.Add(speaker);
        area.DestroyToken.UnsafeRegister(static gone => s_all.Remove((Speaker)gone!), speaker);
    }

    /// <summary>Whether nothing that matters more stands where this one is, or would be.</summary>
    public static bool HasRoom(RectTransform area)
    {
        foreach (Speaker speaker in s_all)
        {
            if (speaker.Area == area)
            {
                return !speaker.IsBlocked;
            }
        }

        return true;
    }

    /// <summary>Once a frame, after the layout and before the picture: nobody is seen for a moment below what has just opened.</summary>
    public static void Settle(RectTransform display)
    {
        foreach (Speaker speaker in s_all)
        {
            speaker.Look(display);
        }

        Sort();
        for (int i = 0; i < s_all.Count; i++)
        {
            Speaker speaker = s_all[i];
            speaker.IsBlocked = IsTaken(speaker, i);
            speaker.Area.IsCovered = speaker.IsBlocked && speaker.Speaks;
        }
    }

    /// <summary>Without a display there is nobody to decide, and all are seen.</summary>
    public static void Release()
    {
        foreach (Speaker speaker in s_all)
        {
            speaker.IsBlocked = speaker.Area.IsCovered = false;
        }
    }

    /// <summary>Whether words or an instrument are seen there.</summary>
    /// <param name="place">Canvas units from the lower left.</param>
    public static bool IsCovered(Vector2 place)
    {
        foreach (Speaker speaker in s_all)
        {
            if (speaker.Speaks && !speaker.IsBlocked && speaker.Place.Contains(place))
            {
                return true;
            }
        }

        return false;
    }

    /// <summary>The place nearest to the wanted one at which a mark hides no word, no instrument and none of its keys, and is whole.</summary>
    /// <param name="place">Its middle, canvas units from the lower left.</param>
    /// <param name="half">Half its size.</param>
    /// <param name="room">The canvas on which it may lie.</param>
    /// <param name="stood">Where it has stood just now: it stays on that side of a word until the other one is clearly nearer.</param>
    public static Vector2 MakeWay(Vector2 place, Vector2 half, Rect room, Vector2? stood = null)
    {
        // Marks have sharp edges: they may not even touch.
        half += new Vector2(Touch);
        place = Vector2.Clamp(place, room.Min, Vector2.Max(room.Min, room.Max));
        foreach (Speaker speaker in s_all)
        {
            if (!speaker.Speaks || speaker.IsBlocked)
            {
                continue;
            }

            Rect taken = speaker.Place;
            Vector2 least = taken.Min - half;
            Vector2 most = taken.Max + half;
            if (place.X <= least.X || place.X >= most.X || place.Y <= least.Y || place.Y >= most.Y)
            {
                continue;
            }

            Vector2 best = place;
            float shortest = float.MaxValue;
            foreach (Vector2 way in (ReadOnlySpan<Vector2>)[place with { Y = least.Y }, place with { Y = most.Y }, place with { X = least.X }, place with { X = most.X }])
            {
                // Out from under one, it must not end up under the next.
                const float detour = 1e8f;
                float length = Vector2.DistanceSquared(way, place) + (Vector2.DistanceSquared(way, stood ?? way) / 8) + (IsTaken(way, half, out _) ? detour : 0);
                if (room.Contains(way) && length < shortest)
                {
                    (best, shortest) = (way, length);
                }
            }

            place = best;
        }

        return place;
    }

    /// <summary>Whether a mark would hide a word or an instrument there, and where that is.</summary>
    internal static bool IsTaken(Vector2 place, Vector2 half, out Rect taken)
    {
        foreach (Speaker speaker in s_all)
        {
            taken = speaker.Place;
            Vector2 least = taken.Min - half;
            Vector2 most = taken.Max + half;
            if (speaker.Speaks && !speaker.IsBlocked && place.X > least.X && place.X < most.X && place.Y > least.Y && place.Y < most.Y)
            {
                return true;
            }
        }

        taken = default;
        return false;
    }

    /// <summary>What matters most comes first. SPEED: the order hardly ever changes.</summary>
    private static void Sort()
    {
        for (int i = 1; i < s_all.Count; i++)
        {
            Speaker speaker = s_all[i];
            int at = i;
            for (; at > 0 && speaker.IsBefore(s_all[at - 1]); at--)
            {
                s_all[at] = s_all[at - 1];
            }

            s_all[at] = speaker;
        }
    }

    private static bool IsTaken(Speaker speaker, int count)
    {
        for (int i = 0; i < count; i++)
        {
            Speaker other = s_all[i];
            bool mayCover = other.Voice switch
            {
                VoiceKind.Instrument => false,
                VoiceKind.Panel => speaker.Voice <= VoiceKind.Notice,
                _ => true,
            };
            if (mayCover && other.Speaks && !other.IsBlocked && other.Place.Overlaps(speaker.Place))
            {
                return true;
            }
        }

        return false;
    }

    private sealed class Speaker(RectTransform area, VoiceKind voice, Func<bool>? speaks)
    {
        /// <summary>They hang over the edge of what they press.</summary>
        private readonly KeyCap[] _keys = voice == VoiceKind.Instrument ? [.. area.SceneObject.GetComponentsInChildren<KeyCap>(includeInactive: true)] : [];

        public RectTransform Area => area;

        public VoiceKind Voice => voice;

        public bool Speaks { get; private set; }

        /// <summary>Among equals the latest is heard.</summary>
        public long Since { get; private set; }

        /// <summary>Canvas units from the display's lower left.</summary>
        public Rect Place { get; private set; }

        public bool IsBlocked { get; set; }

        public bool IsBefore(Speaker other) => Voice != other.Voice ? Voice > other.Voice : Since > other.Since;

        public void Look(RectTransform display)
        {
            bool speaksNow = area.SceneObject.ActiveInHierarchy && speaks?.Invoke() != false;
            Since = speaksNow && !Speaks ? Clock.FrameNumber : Since;
            Speaks = speaksNow;
            Rect box = display.BoundsOf(area);
            (Vector2 least, Vector2 most) = (box.Min, box.Max);
            foreach (KeyCap key in _keys)
            {
                if (key && key.SceneObject.ActiveInHierarchy)
                {
                    Rect cap = display.BoundsOf((RectTransform)key.Transform);
                    (least, most) = (Vector2.Min(least, cap.Min), Vector2.Max(most, cap.Max));
                }
            }

            Vector2 corner = least - display.Rect.Min + new Vector2(Touch);
            Place = new Rect(corner.X, corner.Y, Math.Max(0, most.X - least.X - (2 * Touch)), Math.Max(0, most.Y - least.Y - (2 * Touch)));
        }
    }
}
