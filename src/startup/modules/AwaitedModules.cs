namespace Tovan.Vantorra.Entry;

// Names for modules whose interfaces come with them. Whoever builds one deletes its line here and puts the module into the list of Main.

