namespace BrixGame;

/// <summary>Kinds of items. What an item is worth depends on how its kind comes about.</summary>
public enum ItemKind
{
    Currency = 0,
    Crop = 1,
    AnimalProduct = 2,
    Product = 3,
    Material = 4,
    Feed = 5,
    Fruit = 6,
    Token = 10,
}
