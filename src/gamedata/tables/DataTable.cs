using System.Text.Json;

namespace cfg;

/// <summary>The rows of one table, in the order of the file and by their key.</summary>
public abstract class DataTable<TKey, TRow>
    where TKey : notnull
    where TRow : DataRowBase
{
    private readonly Dictionary<TKey, TRow> _dataMap = [];
    private readonly List<TRow> _dataList = [];

    private protected DataTable(JsonElement json, string file, string keyField, Func<JsonElement, TRow> deserialize, Func<TRow, TKey> keyOf)
    {
        if (json.ValueKind != JsonValueKind.Array)
        {
            throw new DataFormatError($"{file}.json must be a list of rows.");
        }

        foreach (JsonElement element in json.EnumerateArray())
        {
            int number = _dataList.Count + 1;
            TRow row;
            try
            {
                row = deserialize(element);
            }
            catch (DataFormatError error)
            {
                // The key finds a row faster than its number, if the row got that far.
                string known = element.ValueKind == JsonValueKind.Object && element.TryGetProperty(keyField, out JsonElement key) ? $" ({keyField} {key})" : "";
                throw new DataFormatError($"{file}.json, row {number}{known}: {error.Message}.");
            }

            if (!_dataMap.TryAdd(keyOf(row), row))
            {
                int first = _dataList.FindIndex(other => keyOf(other).Equals(keyOf(row))) + 1;
                throw new DataFormatError($"{file}.json, row {number}: \"{keyField}\" is {element.GetProperty(keyField)}, as in row {first} already.");
            }

            _dataList.Add(row);
        }
    }

    public IReadOnlyDictionary<TKey, TRow> DataMap => _dataMap;

    public IReadOnlyList<TRow> DataList => _dataList;

    /// <exception cref="KeyNotFoundException">There is no such row.</exception>
    public TRow this[TKey key] => _dataMap[key];

    /// <exception cref="KeyNotFoundException">There is no such row.</exception>
    public TRow Get(TKey key) => _dataMap[key];

    public TRow? GetOrDefault(TKey key) => _dataMap.GetValueOrDefault(key);
}
