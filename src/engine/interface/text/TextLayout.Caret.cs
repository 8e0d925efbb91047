using Tovan.Engine.Maths;

namespace Tovan.Engine.Interface;

/// <summary>Where somebody writes, clicks and selects.</summary>
public sealed partial class TextLayout
{
    /// <summary>Canvas units; letters that stand closer touch.</summary>
    private const float Hair = 0.1f;

    /// <summary>Where a caret stands: from the text's upper left, y down.</summary>
    public (float X, float Top, float Height) CaretAt(TextCaret caret)
    {
        if (_lines.Count == 0)
        {
            return (0, 0, _size * FontFaces.LineHeight);
        }

        int next = IndexOf(caret.Source);
        TextLine line = _lines[LineOf(next)];
        int beside = caret.IsBehindLetter ? next - 1 : next;
        bool atRight;
        if (beside >= line.FirstCharacter && beside < line.FirstCharacter + line.CharacterCount)
        {
            TextCharacter letter = _characters[beside];
            atRight = caret.IsBehindLetter != letter.IsRightToLeft;
            return (atRight ? letter.X + letter.Advance : letter.X, line.Top, line.Height);
        }

        atRight = caret.IsBehindLetter == RunsRightToLeft(line);
        return (atRight ? line.Left + line.Width : line.Left, line.Top, line.Height);
    }

    /// <summary>One letter on in its line, the way that an arrow key points.</summary>
    internal TextCaret Move(TextCaret caret, bool toRight)
    {
        if (_lines.Count == 0)
        {
            return caret;
        }

        TextLine line = _lines[LineOf(IndexOf(caret.Source))];
        float x = CaretAt(caret).X;
        int passed = -1;
        float nearest = float.MaxValue;
        for (int i = line.FirstCharacter; i < line.FirstCharacter + line.CharacterCount; i++)
        {
            TextCharacter letter = _characters[i];
            float way = toRight ? letter.X - x : x - letter.X - letter.Advance;
            if (letter.Advance > 0 && way > -Hair && way < nearest)
            {
                (passed, nearest) = (i, way);
            }
        }

        return passed < 0 ? caret : Beside(line, passed, toRight);
    }

    /// <summary>The caret that a point is nearest to.</summary>
    internal TextCaret CaretNear(float x, float y)
    {
        if (_lines.Count == 0)
        {
            return default;
        }

        int at = 0;
        while (at + 1 < _lines.Count && _lines[at + 1].Top <= y)
        {
            at++;
        }

        TextLine line = _lines[at];
        int nearest = -1;
        float distance = float.MaxValue;
        for (int i = line.FirstCharacter; i < line.FirstCharacter + line.CharacterCount; i++)
        {
            TextCharacter letter = _characters[i];
            float away = Math.Max(letter.X - x, x - letter.X - letter.Advance);
            if (letter.Advance > 0 && away < distance)
            {
                (nearest, distance) = (i, away);
            }
        }

        if (nearest < 0)
        {
            return new TextCaret(SourceOf(line.FirstCharacter), IsBehindLetter: true);
        }

        // The end of a line that was too long is the next one's beginning: whoever points there stays before its last space.
        TextCaret caret = Beside(line, nearest, x > _characters[nearest].X + (_characters[nearest].Advance / 2));
        return LineOf(IndexOf(caret.Source)) == at ? caret : new TextCaret(SourceOf(line.FirstCharacter + line.CharacterCount - 1));
    }

    /// <summary>Whether the line in which a caret stands runs from right to left.</summary>
    internal bool RunsRightToLeft(TextCaret caret) => _lines.Count > 0 && RunsRightToLeft(_lines[LineOf(IndexOf(caret.Source))]);

    /// <summary>What is seen of a part of the source text. Where both directions meet, its letters may stand in several places.</summary>
    internal void Outline(int from, int to, List<Rect> into)
    {
        into.Clear();
        foreach (TextLine line in _lines)
        {
            int first = into.Count;
            for (int i = line.FirstCharacter; i < line.FirstCharacter + line.CharacterCount; i++)
            {
                TextCharacter letter = _characters[i];
                if (letter.Source < from || letter.Source >= to || letter.Advance <= 0)
                {
                    continue;
                }

                Rect last = into.Count > first ? into[^1] : default;
                if (into.Count > first && letter.X < last.XMax + Hair && letter.X + letter.Advance > last.X - Hair)
                {
                    into[^1] = new Rect(Math.Min(letter.X, last.X), last.Y, last.Width + letter.Advance, last.Height);
                }
                else
                {
                    into.Add(new Rect(letter.X, line.Top, letter.Advance, line.Height));
                }
            }
        }
    }

    /// <summary>At a side of a letter. Where that is the line's own end, whoever writes there goes on with the line, also behind a name that runs the other way.</summary>
    private TextCaret Beside(in TextLine line, int letter, bool atRight)
    {
        TextCharacter character = _characters[letter];
        if (atRight ? character.X + character.Advance > line.Left + line.Width - Hair : character.X < line.Left + Hair)
        {
            bool isStart = atRight == RunsRightToLeft(line);
            return new TextCaret(SourceOf(isStart ? line.FirstCharacter : line.FirstCharacter + line.CharacterCount), isStart);
        }

        if (atRight == character.IsRightToLeft)
        {
            return new TextCaret(character.Source);
        }

        // Marks, and letters that melted into this one, go with it.
        int next = letter + 1;
        while (next < _characters.Count && _characters[next].Advance <= 0 && _characters[next].Code != '\n')
        {
            next++;
        }

        return new TextCaret(SourceOf(next), IsBehindLetter: true);
    }

    private bool RunsRightToLeft(in TextLine line) => line.FirstCharacter < _characters.Count && _characters[line.FirstCharacter].IsLineRightToLeft;

    private int SourceOf(int character) => character < _characters.Count ? _characters[character].Source : _sourceLength;

    /// <summary>The first character that does not stand before a place of the source text.</summary>
    private int IndexOf(int source)
    {
        int index = _characters.Count;
        while (index > 0 && _characters[index - 1].Source >= source)
        {
            index--;
        }

        return index;
    }

    private int LineOf(int character)
    {
        int line = 0;
        while (line + 1 < _lines.Count && _lines[line + 1].FirstCharacter <= character)
        {
            line++;
        }

        return line;
    }
}
