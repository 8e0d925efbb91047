using System.IO.Compression;
using System.Xml;
using System.Xml.Linq;

namespace Tovan.Vantorra.Car;

/// <summary>Workbooks as files that spreadsheet programs open.</summary>
public static class ExcelHelper
{
    private const string Office = "http://schemas.openxmlformats.org/";

    private static readonly XNamespace s_main = Office + "spreadsheetml/2006/main";
    private static readonly XNamespace s_links = Office + "officeDocument/2006/relationships";
    private static readonly XNamespace s_package = Office + "package/2006/relationships";
    private static readonly XNamespace s_types = Office + "package/2006/content-types";

    /// <summary>With one empty sheet; the file is there at once.</summary>
    public static Excel CreateExcel(string path)
    {
        Excel made = new();
        made.AddTable("sheet");
        SaveExcel(made, path);
        return made;
    }

    /// <summary>Replaces the file.</summary>
    public static void SaveExcel(Excel xls, string path)
    {
        using ZipArchive file = new(File.Create(path), ZipArchiveMode.Create);
        (ExcelTable Table, string Id, string Part)[] sheets = [.. xls.Tables.Select(static (table, i) => (table, $"rId{i + 1}", $"worksheets/sheet{i + 1}.xml"))];
        Write(file, "[Content_Types].xml", new XElement(
            s_types + "Types",
            new XElement(s_types + "Default", new XAttribute("Extension", "rels"), new XAttribute("ContentType", "application/vnd.openxmlformats-package.relationships+xml")),
            TypeOf("workbook.xml", "sheet.main"),
            sheets.Select(static sheet => TypeOf(sheet.Part, "worksheet"))));
        Write(file, "_rels/.rels", new XElement(s_package + "Relationships", Link("rId1", "officeDocument", "xl/workbook.xml")));
        Write(file, "xl/_rels/workbook.xml.rels", new XElement(s_package + "Relationships", sheets.Select(static sheet => Link(sheet.Id, "worksheet", sheet.Part))));
        Write(file, "xl/workbook.xml", new XElement(
            s_main + "workbook",
            new XElement(s_main + "sheets", sheets.Select(static (sheet, i) => new XElement(
                s_main + "sheet", new XAttribute("name", sheet.Table.TableName), new XAttribute("sheetId", i + 1), new XAttribute(s_links + "id", sheet.Id))))));
        foreach ((ExcelTable table, _, string part) in sheets)
        {
            WriteSheet(file, "xl/" + part, table);
        }
    }

    public static Excel LoadExcel(string path)
    {
        using ZipArchive file = ZipFile.OpenRead(path);
        Dictionary<string, string> parts = Read(file, "xl/_rels/workbook.xml.rels")!.Elements().ToDictionary(static link => (string)link.Attribute("Id")!, static link => (string)link.Attribute("Target")!);
        string[] shared = [.. Read(file, "xl/sharedStrings.xml")?.Elements(s_main + "si").Select(static text => text.Value) ?? []];
        Excel read = new();
        foreach (XElement sheet in Read(file, "xl/workbook.xml")!.Descendants(s_main + "sheet"))
        {
            ExcelTable table = new((string)sheet.Attribute("name")!);
            read.Tables.Add(table);
            foreach (XElement cell in Read(file, "xl/" + parts[(string)sheet.Attribute(s_links + "id")!])!.Descendants(s_main + "c"))
            {
                (int row, int column) = PlaceOf((string)cell.Attribute("r")!);
                table.SetValue(row, column, (string?)cell.Attribute("t") == "s" ? shared[int.Parse(cell.Value)] : cell.Value);
            }
        }

        return read;
    }

    private static XElement TypeOf(string part, string kind) => new(
        s_types + "Override", new XAttribute("PartName", "/xl/" + part), new XAttribute("ContentType", $"application/vnd.openxmlformats-officedocument.spreadsheetml.{kind}+xml"));

    private static XElement Link(string id, string kind, string target) => new(
        s_package + "Relationship", new XAttribute("Id", id), new XAttribute("Type", $"{s_links.NamespaceName}/{kind}"), new XAttribute("Target", target));

    /// <summary>Long recordings never stand in memory as a document.</summary>
    private static void WriteSheet(ZipArchive file, string part, ExcelTable table)
    {
        using XmlWriter sheet = XmlWriter.Create(file.CreateEntry(part).Open());
        sheet.WriteStartElement("worksheet", s_main.NamespaceName);
        sheet.WriteStartElement("sheetData");
        for (int row = 1; row <= table.NumberOfRows; row++)
        {
            sheet.WriteStartElement("row");
            sheet.WriteAttributeString("r", row.ToString());
            for (int column = 1; column <= table.NumberOfColumns; column++)
            {
                sheet.WriteStartElement("c");
                sheet.WriteAttributeString("r", NameOf(column) + row);
                sheet.WriteAttributeString("t", "inlineStr");
                sheet.WriteStartElement("is");
                sheet.WriteElementString("t", table.GetValue(row, column));
                sheet.WriteEndElement();
                sheet.WriteEndElement();
            }

            sheet.WriteEndElement();
        }

        sheet.WriteEndElement();
        sheet.WriteEndElement();
    }

    private static void Write(ZipArchive file, string part, XElement content)
    {
        using Stream stream = file.CreateEntry(part).Open();
        content.Save(stream);
    }

    private static XElement? Read(ZipArchive file, string part)
    {
        using Stream? stream = file.GetEntry(part)?.Open();
        return stream is null ? null : XElement.Load(stream);
    }

    /// <summary>A to Z, then AA and on.</summary>
    private static string NameOf(int column) => (column > 26 ? NameOf((column - 1) / 26) : "") + (char)('A' + ((column - 1) % 26));

    private static (int Row, int Column) PlaceOf(string cell)
    {
        int letters = cell.TakeWhile(char.IsAsciiLetterUpper).Count();
        return (int.Parse(cell.AsSpan(letters)), cell[..letters].Aggregate(0, static (column, letter) => (column * 26) + letter - 'A' + 1));
    }
}
