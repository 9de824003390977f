namespace GameDataTable;

public enum ProductType { Consumable, NonConsumable, Subscription }
