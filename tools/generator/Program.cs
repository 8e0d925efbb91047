using Tovan.Generator;

// Writes the C# that follows from schemas and lists, before the compiler runs: generator COMMAND ARGUMENTS.
return args switch
{
    ["state", var folder] => StateAppliers.Write(folder),
    ["mirrors", var list, var folder] => Mirrors.Write(list, folder),
    ["tables", var list, var folder] => DataTables.Write(list, folder),
    _ => Usage(),
};

static int Usage()
{
    Console.Error.WriteLine("generator state FOLDER | mirrors LIST FOLDER | tables LIST FOLDER");
    return 2;
}
