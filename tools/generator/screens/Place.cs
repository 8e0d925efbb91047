/*
 * Carries file and line into a LayoutError, which Error only builds, so that callers throw it
 * themselves.
 */
using System.Xml;
using System.Xml.Linq;

namespace Tovan.Generator;

/// <summary>Where in a layout something stands.</summary>
internal sealed record Place(string File, int Line)
{
    /// <summary>
    /// The line is 0 unless the document was loaded with line info, as LayoutFiles.Load does.
    /// </summary>
    public Place(string file, XObject at) : this(file, ((IXmlLineInfo)at).LineNumber)
    {
    }

    public LayoutError Error(string text) => new(this, text);
}
